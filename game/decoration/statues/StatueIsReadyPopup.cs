namespace Vantor.UI;

/// <summary>The popup that offers to place the statue of a completed collection on a square of the city.</summary>
public sealed class StatueIsReadyPopup : Component
{
    readonly Listeners listeners = new();
    Image statueImage = null!;
    Text message = null!;
    ButtonUI squareButton = null!;
    AddressableAsset<Picture>? loadedIcon;
    string squareId = "";

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("statue is ready").FillParent();
        var popup = root.Add<StatueIsReadyPopup>();
        var dialog = root.AddDialog(DecorationTexts.GetLocalizedText("put_up_title"), popup.BuildContent, width: 540, Close);
        return dialog.ConvertToPage(DecorationPageNames.StatueIsReady);
    }

    void BuildContent(SceneObject panel)
    {
        statueImage = panel.AddEmblem(picture: null, size: 180);
        message = panel.AddPopupMessage(DecorationTexts.GetLocalizedText("put_up_text"));
        var buttonRow = panel.AddRow();
        buttonRow.AddActionButton(ButtonStyle.Secondary, DecorationTexts.GetLocalizedText("later"), Close);
        squareButton = buttonRow.AddActionButton(ButtonStyle.Accent, DecorationTexts.GetLocalizedText("put_up"), CloseAndGoToSquare).PressOnEnterKey();
    }

    void CloseAndGoToSquare()
    {
        Close();
        GoToSquare();
    }

    protected override void OnCreated() => listeners.Add<OnAllCollectionRewardsCollected>(reward => OfferStatue(reward.collectionId).Forget());

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
    }

    void ShowTexts(bool isUpgrade)
    {
        message.Localize(DecorationTexts.GetLocalizedText(isUpgrade ? "recast_text" : "put_up_text"));
        squareButton.textButton!.Localize(DecorationTexts.GetLocalizedText(isUpgrade ? "recast" : "put_up"));
    }

    /// <summary>Offers to place the statue of a collection. Does nothing if there is no usable square, or if the collection has no statue.</summary>
    async Task OfferStatue(string collectionId)
    {
        // a statue that already stands on a square is upgraded there
        var squareWithStatue = GameData.PlayerCity.GetSquareStatueByStatueId(collectionId, ignoredStatus: BuildingStatus.BROKEN);
        var square = squareWithStatue ?? FindSquareForNewStatue();
        squareId = square?.playerBuildingId ?? "";

        // a statue has the same id as its collection
        var statue = GameData.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(collectionId)?.Data;
        if (squareId.Length == 0 || statue is null)
            return;

        // the tutorial about statue squares begins on the square, so the player goes there without being asked
        var hasSeenTutorial = HelperCore.CheckTutorialHasCompleted(TutorialStageType.SquareStatue);
        if (hasSeenTutorial)
            await FillAndOpen(statue, isUpgrade: squareWithStatue is not null);
        else
            GoToSquare();
    }

    /// <summary>Fills this popup for a statue, and opens it when the player has seen the reward for the collection.</summary>
    async Task FillAndOpen(StatueBuildingData statue, bool isUpgrade)
    {
        ShowTexts(isUpgrade);
        await ShowPicture(statue);
        await WaitWhileRewardIsShown();
        if (!IsDestroyed)
            Send(new TriggerOpenPopup(DecorationPageNames.StatueIsReady));
    }

    /// <summary>Waits for two seconds. An invisible loading screen ignores the player's taps during this time.</summary>
    static Task WaitWhileRewardIsShown() => HelperCore.WaitForParticlesTask(UILoadingScreen.LoadingScreenType.INVISIBLE);

    /// <summary>Returns an empty statue square. If there is none, returns one whose statue can be replaced.</summary>
    static BuildingSaveData? FindSquareForNewStatue() =>
        GameData.PlayerCity.GetEmptySquareStatue() ?? GameData.PlayerCity.GetBuildingSaveData(BuildingType.STATUE_SQUARE, BuildingStatus.NORMAL);

    /// <summary>Loads the picture of a statue, in the metal that the player has earned.</summary>
    async Task ShowPicture(StatueBuildingData statue)
    {
        HelperCity.ReleaseIcon(loadedIcon);
        var timesCompleted = GameData.Get<RuntimeCollectionsScriptable>().PlayerData.GetCollectionTimesCompleted(statue.id);
        var level = StatueBuildingData.GetStatueLevel(statue, timesCompleted);
        loadedIcon = await StatuePopupElementFactory.LoadStatuePicture(statue.id, statueImage, level, statue.statueType);
    }

    void GoToSquare() => HelperCity.GoToBuilding(squareId, enterBuildingDirectly: true);

    static void Close() => Send(new TriggerClosePopup());
}
