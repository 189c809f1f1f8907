namespace Vantor.UI;

/// <summary>The popup that offers to place the statue of a completed collection on a square of the city.</summary>
public sealed class StatueIsReadyPopup : Component
{
    readonly Listeners listeners = new();
    Image picture = null!;
    AddressableAsset<Picture>? icon;
    string squareId = "";

    static PlayerCityData City => DataContainers.Get<RuntimePlayerCityScriptable>().Data;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("statue is ready").FillParent();
        var popup = root.Add<StatueIsReadyPopup>();
        return root.Dialog(DecorationTexts.Of("put_up_title"), panel =>
        {
            popup.picture = panel.Emblem(null, 180);
            panel.Message(DecorationTexts.Of("put_up_text"));
            panel.Row(row =>
            {
                row.ActionButton(ButtonStyle.Secondary, DecorationTexts.Of("later"), Close);
                row.ActionButton(ButtonStyle.Go, DecorationTexts.Of("put_up"), () =>
                {
                    Close();
                    popup.GoToSquare();
                }).PressOnEnter();
            });
        }, 540, Close).AsPage(DecorationPages.StatueIsReady);
    }

    protected override void OnCreated() => listeners.Add<OnCollectionRewardClosed>(reward => Offer(reward.collectionId).Forget());

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        icon = HelperCity.ReleaseIcon(icon);
    }

    async Task Offer(string collectionId)
    {
        // prefers the square where the statue already stands, then an empty one, then any other
        squareId = City.GetSquareStatueByStatueId(collectionId, BuildingStatus.BROKEN)?.playerBuildingId ?? City.GetEmptySquareStatue()?.playerBuildingId
            ?? City.GetBuildingSaveData(BuildingType.STATUE_SQUARE, BuildingStatus.NORMAL)?.playerBuildingId ?? "";
        if (squareId.Length == 0 || DataContainers.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(collectionId)?.Data is not { } statue)
            return;
        // opens the square without asking if this is the first statue, because a tutorial begins there
        if (!HelperCore.CheckTutorialHasCompleted(TutorialStageType.SquareStatue))
        {
            GoToSquare();
            return;
        }
        HelperCity.ReleaseIcon(icon);
        var level = StatueBuildingData.GetStatueLevel(statue,
            DataContainers.Get<RuntimeCollectionsScriptable>().PlayerData.GetCollectionTimesCompleted(collectionId));
        icon = await HelperCity.LoadStatueIcon(collectionId, picture, level, statue.statueType, isBase: false);
        // waits until the animation of the collection's reward has ended
        await HelperCore.WaitForParticlesTask(UILoadingScreen.LoadingScreenType.INVISIBLE);
        if (!IsDestroyed)
            Send(new TriggerOpenPopup(DecorationPages.StatueIsReady));
    }

    void GoToSquare() => HelperCity.GoToBuilding(squareId, enterBuildingDirectly: true);

    static void Close() => Send(new TriggerClosePopup());
}
