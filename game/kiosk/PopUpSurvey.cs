namespace Vantor.UI;

/// <summary>
/// Popup that offers a survey and its reward. It embeds the survey provider's own view, and requests the reward from the server when this view reports the end.
/// </summary>
public sealed class PopUpSurvey : Component
{
    public const string PageName = "IN_SURVEY_POPUP";

    const float Width = 800, Height = 604, BelowTopBar = -38, Head = 92, PhotoWidth = 170, PhotoHeight = 216;

    public SceneObject openSurveyContent = null!, completedSurveyContent = null!, reference = null!;
    public RewardRow rewardContent = null!, rewardsReceived = null!;
    public Text title = null!, prize = null!;
    public ISurveyView? surveyView;
    public SurveyData? surveyData;
    public bool completed;

    readonly Listeners listeners = new();
    SceneObject sheet = null!, photos = null!;

    static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    /// <summary>Returns the first survey that is available to the player, or null.</summary>
    public static SurveyData? FindAvailable() => DataContainers.Get<SettingsSurveyScriptable>().Data.surveys.Find(static survey =>
        survey is { enabled: true, urlByLanguage.Count: > 0 } && !Player.playerSurveys.collectedSurveys.Contains(survey.id)
        && HelperCore.CheckRequirements(survey.showWhen, Player)
        && (survey.hideWhen.Length == 0 || !HelperCore.CheckRequirements(survey.hideWhen, Player, LogicalOperatorType.OR)));

    static LocalizedText Words(string key) => new(Texts.Kiosk, key);

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("survey").FillParent();
        var window = root.Child("window").FillParent();
        ScenePages.AddLayerBelowTopBar(window, "veil").Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
        var popup = root.Add<PopUpSurvey>(popup =>
        {
            var sheet = popup.sheet = NewspaperStyle.BuildSheet(window, new(Width, Height), new(0, BelowTopBar));
            sheet.FullWidth(sheet.Text(Words("paper_name"), NewspaperStyle.Headline), 14, 46);
            popup.prize = sheet.Text("", NewspaperStyle.Headline with { Size = 24, Align = TextAlign.Left, Wraps = false });
            popup.prize.Object.PinAt(new(0, 1), new(150, 40), new(NewspaperStyle.Margin, -16));
            sheet.AddLine(64, 3);
            popup.reference = AddPage("answers");
            popup.openSurveyContent = AddPage("begin");
            popup.title = popup.openSurveyContent.Text("", NewspaperStyle.Headline with { Size = 40, Wraps = false });
            popup.title.Object.PinAt(new(0.5f, 1), new(720, 56), new(0, -4));
            popup.photos = popup.openSurveyContent.Row(null, Theme.SpacingM, name: "photos")
                .PinAt(new(0.5f, 1), new(720, PhotoHeight), new(0, -78)).CentreChildren();
            popup.photos.Get<RowLayout>()!.Alignment = new(0.5f);
            popup.openSurveyContent.Text(Words("survey_reward"), Theme.Message with { Size = 20 }).Object.PinAt(new(0.5f, 0), new(360, 60), new(-76, 104));
            popup.rewardContent = RewardRow.Build(popup.openSurveyContent);
            popup.rewardContent.Object.PinAt(new(0.5f, 0), new(130, 102), new(182, 84));
            popup.openSurveyContent.ActionButton(ButtonStyle.Go, Words("survey_begin"), popup.OpenSurvey, 240).PressOnEnter().Object
                .PinAt(new(0.5f, 0), new(240, Theme.ButtonHeight), new(0, 14));
            popup.completedSurveyContent = AddPage("end");
            popup.completedSurveyContent.Text(Words("survey_thanks"), Theme.Message with { Size = 20 }).Object.PinAt(new(0.5f), new(600, 60), new(0, 34));
            popup.rewardsReceived = RewardRow.Build(popup.completedSurveyContent);
            popup.rewardsReceived.Object.PinAt(new(0.5f), new(500, 102), new(0, -50));
            popup.completedSurveyContent.ActionButton(ButtonStyle.Go, Words("survey_end"), ClosePopup, 240).PressOnEnter().Object
                .PinAt(new(0.5f, 0), new(240, Theme.ButtonHeight), new(0, 30));
            sheet.CloseButton(ClosePopup).Object.PinAt(Vector2.One, new(52), new(16, 16));

            SceneObject AddPage(string name) => sheet.Child(name).PinAt(new(0.5f, 0), new(Width - 2 * NewspaperStyle.Margin, Height - Head), new(0, 14));
        });
        var page = root.AddWindowTransition(window, popup.sheet).AddSounds().AsPage(PageName);
        page.onEnterPage.Add(popup.Init);
        page.onExitPage.Add(popup.Close);
        return page;
    }

    protected override void OnEnabled() => listeners.Add<TriggerSurvey>(e => surveyData = e.data);

    protected override void OnDisabled() => listeners.RemoveAll();

    public void Init()
    {
        // continues a survey that is in progress, because the player may only have opened the store or the settings
        if (surveyView is not null)
            return;
        completed = false;
        surveyData ??= FindAvailable();
        if (surveyData is null)
        {
            CallLater(0, ClosePopup);
            return;
        }
        title.Content = StringTables.Get(Texts.Kiosk, surveyData.id);
        ShowPossibleResults();
        Show(rewardContent, surveyData.rewards);
        prize.Content = string.Join(" ",
            surveyData.rewards.Select(static reward => $"{HelperConvertAndFormat.GetTextIcon(reward.rewardSubType)} {reward.value}"));
        ShowPage(openSurveyContent);
    }

    /// <summary>If the survey is a quiz, shows a photo for each of its possible results.</summary>
    void ShowPossibleResults()
    {
        foreach (var photo in photos.Children.ToArray())
            photo.Destroy();
        foreach (var (index, portrait) in (SurveyQuiz.Find(GetAddress(surveyData!))?.Portraits ?? []).Index())
        {
            var photo = photos.Child("photo").SetSize(PhotoWidth, PhotoHeight);
            photo.Add<TextureLayer>();
            photo.AddBackground(NewspaperStyle.Paper with { Fill = Colour.White, FillBelow = null, Shadow = 10, ShadowDrop = 4 });
            photo.LocalAngles = new(0, 0, index % 2 == 0 ? -2.5f : 2);
            var frame = photo.Child("frame").PinAt(new(0.5f, 1), new(PhotoWidth - 20, PhotoHeight - 54), new(0, -10));
            frame.AddBackground(NewspaperStyle.PictureBackground);
            frame.Add<Mask>();
            frame.Picture(Icons.Portrait(portrait), PhotoWidth - 20).Object.PinAt(new(0.5f, 0), new(PhotoWidth - 20));
            photo.Text("?", NewspaperStyle.Headline with { Size = 28 }).Object.PinAt(new(0.5f, 0), new(PhotoWidth, 36), new(0, 4));
        }
    }

    static string GetAddress(SurveyData survey) =>
        HelperCore.FindLanguageEntry(survey.urlByLanguage, DataContainers.Get<RuntimePlayerConfigsScriptable>().Data.languageCode).url;

    void ShowPage(SceneObject page)
    {
        foreach (var content in (ReadOnlySpan<SceneObject>)[openSurveyContent, completedSurveyContent, reference])
            content.SetActive(content == page);
        // shows the reward in the header only during the survey, because the other pages show it in a larger size
        prize.Object.SetActive(page == reference);
    }

    static void Show(RewardRow row, List<RewardValueData> rewards) => row.Fill(rewards.ConvertAll(static reward => reward.GetRewardValueDataWithString()));

    public void OpenSurvey()
    {
        ShowPage(reference);
        surveyView = World.GetSingleton<PlatformServices>().Surveys(reference);
        surveyView.MessageReceived += () => Finish().Forget();
        surveyView.Load($"{GetAddress(surveyData!)}?utm_source={Player.id}");
    }

    async Task Finish()
    {
        if (surveyView is null)
            return;
        Send(new TriggerNextRewardStartPosition(reference.Rect!.WorldBounds.Centre));
        CloseView();
        ShowPage(completedSurveyContent);
        Show(rewardsReceived, []);
        var response = await SurveyRequests.PostSurveyCollectReward(surveyData!.id);
        if (IsDestroyed || !response.isSuccess)
            return;
        completed = true;
        Show(rewardsReceived, response.Result!.rewardsData);
    }

    void CloseView()
    {
        surveyView?.Close();
        surveyView = null;
    }

    public void Close()
    {
        if (surveyView is not null && DataContainers.Get<RuntimePagesScriptable>().Data.popupStack.Contains(PageName))
            return;
        CloseView();
        surveyData = null;
    }

    static void ClosePopup() => Send(new TriggerClosePopup());
}

/// <summary>Sends the requests for surveys to the server.</summary>
public static class SurveyRequests
{
    public static Task<WebResult<GameResponseBase>> PostSurveyCollectReward(string surveyId) => new PostAPIWebRequest(EndpointType.PostSurveyCollectReward)
    {
        Body = new CollectSurveyRequest { surveyId = surveyId },
        gameUpdateSettings = GameUpdateSettings.Only(GameUpdateType.Wallet, GameUpdateType.Surveys, GameUpdateType.Status),
    }.Request<GameResponseBase>();
}
