namespace Vantor.UI;

/// <summary>Popup that offers a survey with a reward, and then shows the survey.
/// When the player has completed it, the popup requests the reward from the server.</summary>
public sealed partial class PopUpSurvey : Component
{
    public const string PageName = "IN_SURVEY_POPUP";

    /// <summary>The three pages of the popup, of which one is visible: the offer, the survey itself (<see cref="reference"/>), and the thanks.</summary>
    public SceneObject openSurveyContent = null!, reference = null!, completedSurveyContent = null!;

    /// <summary>The page on which the player answers the questions of the survey. It stays empty until the survey begins.</summary>
    SceneObject QuestionPage
    {
        get => reference;
        set => reference = value;
    }

    /// <summary>The rewards on the page with the offer, and on the page with the thanks.</summary>
    public RewardRow rewardContent = null!, rewardsReceived = null!;
    public Text titleText = null!, headerRewardText = null!;

    /// <summary>The survey that the player is answering. Null before it begins and after it has ended.</summary>
    public ISurveyView? surveyView;
    public SurveyData? surveyData;

    /// <summary>True if the player has received the reward.</summary>
    public bool completed;

    readonly Listeners listeners = new();
    SceneObject sheet = null!, resultPhotos = null!;

    /// <summary>Returns the first survey that is available to the player, or null.</summary>
    public static SurveyData? FindAvailableSurvey() => GameData.Get<SettingsSurveyScriptable>().Data.surveys.Find(IsAvailable);

    static bool IsAvailable(SurveyData survey)
    {
        if (!survey.enabled || survey.urlByLanguage.Count == 0)
            return false;

        var isCompleted = GameData.Player.playerSurveys.collectedSurveys.Contains(survey.id);
        if (isCompleted || !HelperCore.CheckRequirements(survey.showWhen, GameData.Player))
            return false;

        // one of these conditions is enough to hide the survey
        var isHidden = HelperCore.CheckRequirements(survey.hideWhen, GameData.Player, LogicalOperatorType.OR);
        return !isHidden;
    }

    static string GetSurveyUrl(SurveyData survey) =>
        HelperCore.FindLanguageEntry(survey.urlByLanguage, GameData.PlayerConfigs.languageCode).url;

    protected override void OnEnabled() => listeners.Add<TriggerSurvey>(e => surveyData = e.data);

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Called when the popup opens. Offers the survey that was chosen with <see cref="TriggerSurvey"/>, or else the first available one.</summary>
    public void Init()
    {
        // the player has returned to the popup from the store or the settings, and can go on with the survey
        var isSurveyRunning = surveyView is not null;
        if (isSurveyRunning)
            return;

        completed = false;
        surveyData ??= FindAvailableSurvey();
        if (surveyData is null)
        {
            // waits one frame, because the popup is still opening
            CallLater(0, ClosePopup);
            return;
        }

        FillOfferPage(surveyData);
        ShowPage(openSurveyContent);
    }

    void FillOfferPage(SurveyData survey)
    {
        titleText.Content = StringTables.Get(TextTables.KioskTableName, key: survey.id);
        ShowPossibleResults(survey);
        ShowRewards(rewardContent, survey.rewards);

        // a short text for the header, with the icon and the amount of each reward
        var rewardTexts = survey.rewards.Select(static reward => $"{HelperConvertAndFormat.GetTextIcon(reward.rewardSubType)} {reward.value}");
        headerRewardText.Content = string.Join(" ", rewardTexts);
    }

    /// <summary>If the survey is a quiz, shows a photo for each of its possible results.</summary>
    void ShowPossibleResults(SurveyData survey)
    {
        // removes the photos of the survey that was offered before
        foreach (var photo in resultPhotos.Children.ToArray())
            photo.Destroy();

        var surveyUrl = GetSurveyUrl(survey);
        var quiz = PersonalityQuiz.FindQuizBySurveyUrl(surveyUrl);
        if (quiz is null)
            return;

        for (var index = 0; index < quiz.ResultPictures.Length; index++)
        {
            // tilts the photos alternately to both sides
            var tiltDegrees = index % 2 == 0 ? -2.5f : 2;
            AddResultPhoto(quiz.ResultPictures[index], tiltDegrees);
        }
    }

    void ShowPage(SceneObject page)
    {
        openSurveyContent.SetActive(page == openSurveyContent);
        completedSurveyContent.SetActive(page == completedSurveyContent);
        QuestionPage.SetActive(page == QuestionPage);

        // the other two pages already show the reward in a larger size
        headerRewardText.Object.SetActive(page == QuestionPage);
    }

    static void ShowRewards(RewardRow row, List<RewardValueData> rewards) =>
        row.ShowRewards(rewards.ConvertAll(static reward => reward.GetRewardValueDataWithString()));

    /// <summary>Begins the survey. The address that it is loaded from contains the player's id.</summary>
    public void OpenSurvey()
    {
        // ignores a second tap while the page turns over
        if (surveyView is not null)
            return;

        ShowPage(QuestionPage);
        TurnOfferOver();
        surveyView = World.GetSingleton<PlatformServices>().CreateSurveyView(QuestionPage);
        surveyView.SurveyFinished += () => CollectReward().Forget();
        surveyView.LoadSurvey($"{GetSurveyUrl(surveyData!)}?utm_source={GameData.Player.id}");
    }

    /// <summary>Lets the page with the offer shrink to a narrow strip, from which the first question of the quiz grows.</summary>
    void TurnOfferOver()
    {
        // the page of the quiz has already replaced the offer, but is still empty
        openSurveyContent.SetActive(true);
        openSurveyContent.TweenScale(PersonalityQuizView.StripScale, PersonalityQuizView.TurnSeconds, Ease.QuadIn).OnEnd = () =>
        {
            openSurveyContent.SetActive(false);
            openSurveyContent.LocalScale = Vector3.One;
        };
    }

    /// <summary>Called when the player has completed the survey. Thanks the player, and requests the reward from the server.</summary>
    async Task CollectReward()
    {
        // ignores the end of a survey that has already been closed
        if (surveyView is null)
            return;

        // the reward will fly from the middle of the page to the top bar
        Send(new TriggerNextRewardScreenPosition(QuestionPage.Rect!.WorldBounds.Centre));
        CloseSurveyView();

        // the page with the thanks shows no reward until the server has answered
        ShowPage(completedSurveyContent);
        ShowRewards(rewardsReceived, rewards: []);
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

    /// <summary>Called when the popup closes, and also when another popup covers it. In the second case, a survey that has begun goes on later.</summary>
    public void Close()
    {
        // popups that are only covered stay in the stack
        var isOnlyCovered = GameData.Pages.popupStack.Contains(PageName);
        var isSurveyRunning = surveyView is not null;
        if (isOnlyCovered && isSurveyRunning)
            return;

        CloseSurveyView();
        surveyData = null;
    }

    static void ClosePopup() => Send(new TriggerClosePopup());
}

/// <summary>Sends the requests for surveys to the server.</summary>
public static class SurveyRequests
{
    public static Task<WebResult<GameResponseBase>> PostSurveyCollectReward(string surveyId)
    {
        var request = new PostAPIWebRequest(EndpointType.PostSurveyCollectReward)
        {
            Body = new CollectSurveyRewardRequest { surveyId = surveyId },
            gameUpdateSettings = GameUpdateSettings.UpdateOnly(GameUpdateType.Wallet, GameUpdateType.Surveys, GameUpdateType.Status),
        };
        return request.Request<GameResponseBase>();
    }
}
