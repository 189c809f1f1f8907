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
        return root.AddDialog(DecorationTexts.GetLocalizedText("put_up_title"), panel =>
        {
            popup.statueImage = panel.AddEmblem(picture: null, size: 180);
            popup.message = panel.AddPopupMessage(DecorationTexts.GetLocalizedText("put_up_text"));
            panel.AddRow(row =>
            {
                row.AddActionButton(ButtonStyle.Secondary, DecorationTexts.GetLocalizedText("later"), Close);
                popup.squareButton = row.AddActionButton(ButtonStyle.Accent, DecorationTexts.GetLocalizedText("put_up"), () =>
                {
                    Close();
                    popup.GoToSquare();
                }).PressOnEnterKey();
            });
        }, width: 540, Close).ConvertToPage(DecorationPageNames.StatueIsReady);
    }

    protected override void OnCreated() => listeners.Add<OnAllCollectionRewardsCollected>(reward => OfferStatue(reward.collectionId).Forget());

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
    }

    async Task OfferStatue(string collectionId)
    {
        // prefers the statue square where the statue already stands, then an empty one, then any other
        var currentSquare = GameData.PlayerCity.GetSquareStatueByStatueId(collectionId, BuildingStatus.BROKEN);
        squareId = currentSquare?.playerBuildingId
            ?? GameData.PlayerCity.GetEmptySquareStatue()?.playerBuildingId
            ?? GameData.PlayerCity.GetBuildingSaveData(BuildingType.STATUE_SQUARE, BuildingStatus.NORMAL)?.playerBuildingId ?? "";
        if (squareId.Length == 0 || GameData.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(collectionId)?.Data is not { } statue)
            return;

        // takes the player to the square without a question if the tutorial about statue squares is still to come, because it begins there
        if (!HelperCore.CheckTutorialHasCompleted(TutorialStageType.SquareStatue))
        {
            GoToSquare();
            return;
        }

        // a statue that already stands on its square is only upgraded there
        message.Localize(DecorationTexts.GetLocalizedText(currentSquare is null ? "put_up_text" : "recast_text"));
        squareButton.textButton!.Localize(DecorationTexts.GetLocalizedText(currentSquare is null ? "put_up" : "recast"));
        HelperCity.ReleaseIcon(loadedIcon);
        var level = StatueBuildingData.GetStatueLevel(statue,
            GameData.Get<RuntimeCollectionsScriptable>().PlayerData.GetCollectionTimesCompleted(collectionId));
        loadedIcon = await HelperCity.LoadStatueIcon(collectionId, statueImage, level, statue.statueType, isBase: false);

        // waits until the animation of the collection's reward has ended
        await HelperCore.WaitForParticlesTask(UILoadingScreen.LoadingScreenType.INVISIBLE);
        if (!IsDestroyed)
            Send(new TriggerOpenPopup(DecorationPageNames.StatueIsReady));
    }

    void GoToSquare() => HelperCity.GoToBuilding(squareId, enterBuildingDirectly: true);

    static void Close() => Send(new TriggerClosePopup());
}
