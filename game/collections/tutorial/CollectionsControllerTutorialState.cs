namespace Vantor.Tutorial;

/// <summary>Selects a tab of the collections during a tutorial, and allows or prevents scrolling there.</summary>
public class CollectionsControllerTutorialState : ImmediatelyEndingTutorialState
{
    public bool setTab;
    public CollectionType collectionType = CollectionType.NONE;
    public bool setScroll, enableScroll = true;
    public bool setItemCollection;

    protected override void RunCommand()
    {
        if (setTab)
            GameData.Collections.selectedTab = collectionType;
        if (tutorialController.World.Scenes.Find<CollectionsBuildingMenu>() is not { } menu)
            return;

        if (setScroll)
        {
            tutorialStage.AddUndoAction(nameof(enableScroll), () => SetScroll(menu, true));
            SetScroll(menu, enableScroll);
        }

        if (setItemCollection && NotificationHelper.GetItemsPlaceableOnCollections() is [var item, ..])
            menu.JumpTo(item.itemConfig!);
    }

    static void SetScroll(CollectionsBuildingMenu menu, bool canScroll)
    {
        if (!menu.IsDestroyed)
            menu.GetCollectionScrollsView().ForEach(scroll => scroll.Object.Get<Scroller>()!.Draggable = canScroll);
    }
}
