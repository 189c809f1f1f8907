namespace Vantor.UI;

/// <summary>Popup that offers a survey with a reward, and then shows the survey.
/// When the player has completed it, the popup requests the reward from the server.</summary>
public sealed class PopUpSurvey : Component
{
    public const string PageName = "IN_SURVEY_POPUP";

    const float SheetWidth = 800, SheetHeight = 604, SheetOffset = -38, HeaderHeight = 92, PhotoWidth = 170, PhotoHeight = 216;

    public SceneObject openSurveyContent = null!, completedSurveyContent = null!, reference = null!;
    public RewardRow rewardContent = null!, rewardsReceived = null!;
    public Text titleText = null!, headerRewardText = null!;
    public ISurveyView? surveyView;
    public SurveyData? surveyData;
    public bool completed;

    readonly Listeners listeners = new();
    SceneObject sheet = null!, resultPhotos = null!;

    static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    /// <summary>Returns the first survey that is available to the player, or null.</summary>
    public static SurveyData? FindAvailableSurvey() => DataContainers.Get<SettingsSurveyScriptable>().Data.surveys.Find(static survey =>
        survey is { enabled: true, urlByLanguage.Count: > 0 } && !Player.playerSurveys.collectedSurveys.Contains(survey.id)
        && HelperCore.CheckRequirements(survey.showWhen, Player)
        && (survey.hideWhen.Length == 0 || !HelperCore.CheckRequirements(survey.hideWhen, Player, LogicalOperatorType.OR)));

    static LocalizedText GetLocalizedText(string key) => new(TextTables.KioskTableName, key);

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("survey").FillParent();
        var window = root.AddChild("window").FillParent();
        ScenePages.AddLayerBelowTopBar(window, "veil").Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        var popup = root.Add<PopUpSurvey>(popup =>
        {
            var sheet = popup.sheet = NewspaperStyle.AddNewspaperSheet(window, new(SheetWidth, SheetHeight), new(0, SheetOffset));
            sheet.PlaceAcrossSheet(sheet.AddText(GetLocalizedText("paper_name"), NewspaperStyle.HeadlineTextStyle), 14, 46);
            popup.headerRewardText = sheet.AddText("", NewspaperStyle.HeadlineTextStyle with { FontSize = 24, Align = TextAlign.Left, Wraps = false });
            popup.headerRewardText.PinAt(Anchor.TopLeft, size: new(150, 40), offset: new(NewspaperStyle.SheetMargin, -16));
            sheet.AddHorizontalLine(64, 3);
            popup.reference = AddPage("answers");
            popup.openSurveyContent = AddPage("begin");
            popup.titleText = popup.openSurveyContent.AddText("", NewspaperStyle.HeadlineTextStyle with { FontSize = 40, Wraps = false });
            popup.titleText.PinAt(Anchor.Top, size: new(720, 56), offset: new(0, -4));
            popup.resultPhotos = popup.openSurveyContent.AddRow(null, Theme.SpacingM, name: "photos")
                .PinAt(Anchor.Top, size: new(720, PhotoHeight), offset: new(0, -78)).CentreChildren();
            popup.resultPhotos.Get<RowLayout>()!.Alignment = new(0.5f);
            popup.openSurveyContent.AddText(GetLocalizedText("survey_reward"), Theme.Message with { FontSize = 20 })
                .PinAt(Anchor.Bottom, size: new(360, 60), offset: new(-76, 104));
            popup.rewardContent = RewardRow.Build(popup.openSurveyContent);
            popup.rewardContent.PinAt(Anchor.Bottom, size: new(192, 102), offset: new(182, 84));
            popup.openSurveyContent.AddActionButton(ButtonStyle.Accent, GetLocalizedText("survey_begin"), popup.OpenSurvey, 240).PressOnEnterKey()
                .PinAt(Anchor.Bottom, size: new(240, Theme.ButtonHeight), offset: new(0, 14));
            popup.completedSurveyContent = AddPage("end");
            popup.completedSurveyContent.AddText(GetLocalizedText("survey_thanks"), Theme.Message with { FontSize = 20 })
                .PinAt(Anchor.Centre, size: new(600, 60), offset: new(0, 34));
            popup.rewardsReceived = RewardRow.Build(popup.completedSurveyContent);
            popup.rewardsReceived.PinAt(Anchor.Centre, size: new(500, 102), offset: new(0, -50));
            popup.completedSurveyContent.AddActionButton(ButtonStyle.Accent, GetLocalizedText("survey_end"), ClosePopup, 240).PressOnEnterKey()
                .PinAt(Anchor.Bottom, size: new(240, Theme.ButtonHeight), offset: new(0, 30));
            sheet.AddCloseButton(ClosePopup).PinAt(Vector2.One, size: new(52), offset: new(16, 16));

            SceneObject AddPage(string name) =>
                sheet.AddChild(name).PinAt(Anchor.Bottom, new(SheetWidth - 2 * NewspaperStyle.SheetMargin, SheetHeight - HeaderHeight), new(0, 14));
        });
        var page = root.AddWindowTransition(window, popup.sheet).AddWindowSounds().ConvertToPage(PageName);
        page.onEnterPage.Add(popup.Init);
        page.onExitPage.Add(popup.Close);
        return page;
    }

    protected override void OnEnabled() => listeners.Add<TriggerSurvey>(e => surveyData = e.data);

    protected override void OnDisabled() => listeners.RemoveAll();

    public void Init()
    {
        // keeps a survey that the player has already begun, because this method also runs when the player returns to the popup from the store or the settings
        if (surveyView is not null)
            return;

        completed = false;
        surveyData ??= FindAvailableSurvey();
        if (surveyData is null)
        {
            CallLater(0, ClosePopup);
            return;
        }

        titleText.Content = StringTables.Get(TextTables.KioskTableName, surveyData.id);
        ShowPossibleResults();
        ShowRewards(rewardContent, surveyData.rewards);
        headerRewardText.Content = string.Join(" ",
            surveyData.rewards.Select(static reward => $"{HelperConvertAndFormat.GetTextIcon(reward.rewardSubType)} {reward.value}"));
        ShowPage(openSurveyContent);
    }

    /// <summary>If the survey is a quiz, shows a photo for each of its possible results.</summary>
    void ShowPossibleResults()
    {
        foreach (var photo in resultPhotos.Children.ToArray())
            photo.Destroy();
        foreach (var (index, portrait) in (PersonalityQuiz.FindQuizBySurveyUrl(GetSurveyUrl(surveyData!))?.ResultPictures ?? []).Index())
        {
            var photo = resultPhotos.AddChild("photo").SetSize(PhotoWidth, PhotoHeight);
            photo.Add<CachedUiLayer>();
            photo.AddBackground(
                NewspaperStyle.SheetBackgroundStyle with { FillColour = Colour.White, GradientBottomColour = null, ShadowWidth = 10, ShadowOffset = 4 });
            photo.LocalEulerAngles = new(0, 0, index % 2 == 0 ? -2.5f : 2);
            var frame = photo.AddChild("frame").PinAt(Anchor.Top, size: new(PhotoWidth - 20, PhotoHeight - 54), offset: new(0, -10));
            frame.AddBackground(NewspaperStyle.PictureBackgroundStyle);
            frame.Add<ClipMask>();
            frame.AddPicture(Icons.GetPortrait(portrait), PhotoWidth - 20).PinAt(Anchor.Bottom, size: new(PhotoWidth - 20));
            photo.AddText("?", NewspaperStyle.HeadlineTextStyle with { FontSize = 28 }).PinAt(Anchor.Bottom, new(PhotoWidth, 36), new(0, 4));
        }
    }

    static string GetSurveyUrl(SurveyData survey) =>
        HelperCore.FindLanguageEntry(survey.urlByLanguage, DataContainers.Get<RuntimePlayerConfigsScriptable>().Data.languageCode).url;

    void ShowPage(SceneObject page)
    {
        foreach (var content in (ReadOnlySpan<SceneObject>)[openSurveyContent, completedSurveyContent, reference])
            content.SetActive(content == page);
        // shows the reward in the header only on the page with the questions, because the other pages show it in a larger size
        headerRewardText.Object.SetActive(page == reference);
    }

    static void ShowRewards(RewardRow row, List<RewardValueData> rewards) =>
        row.ShowRewards(rewards.ConvertAll(static reward => reward.GetRewardValueDataWithString()));

    public void OpenSurvey()
    {
        ShowPage(reference);
        surveyView = World.GetSingleton<PlatformServices>().CreateSurveyView(reference);
        surveyView.SurveyFinished += () => CollectReward().Forget();
        surveyView.LoadSurvey($"{GetSurveyUrl(surveyData!)}?utm_source={Player.id}");
    }

    async Task CollectReward()
    {
        if (surveyView is null)
            return;

        Send(new TriggerNextRewardScreenPosition(reference.Rect!.WorldBounds.Centre));
        CloseSurveyView();
        ShowPage(completedSurveyContent);
        ShowRewards(rewardsReceived, []);
        var response = await SurveyRequests.PostSurveyCollectReward(surveyData!.id);
        if (IsDestroyed || !response.isSuccess)
            return;

        completed = true;
        ShowRewards(rewardsReceived, response.Result!.rewardsData);
    }

    void CloseSurveyView()
    {
        surveyView?.Close();
        surveyView = null;
    }

    public void Close()
    {
        if (surveyView is not null && DataContainers.Get<RuntimePagesScriptable>().Data.popupStack.Contains(PageName))
            return;
        CloseSurveyView();
        surveyData = null;
    }

    static void ClosePopup() => Send(new TriggerClosePopup());
}

/// <summary>Sends the requests for surveys to the server.</summary>
public static class SurveyRequests
{
    public static Task<WebResult<GameResponseBase>> PostSurveyCollectReward(string surveyId) => new PostAPIWebRequest(EndpointType.PostSurveyCollectReward)
    {
        Body = new CollectSurveyRewardRequest { surveyId = surveyId },
        gameUpdateSettings = GameUpdateSettings.UpdateOnly(GameUpdateType.Wallet, GameUpdateType.Surveys, GameUpdateType.Status),
    }.Request<GameResponseBase>();
}
