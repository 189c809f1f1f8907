namespace Vantor.Tutorial;

/// <summary>Selects a tab of the collections during a tutorial, allows or prevents scrolling there, and scrolls to an item that can be placed.</summary>
public class CollectionsControllerTutorialState : ImmediatelyEndingTutorialState
{
    public bool setTab;

    /// <summary>The tab to select if <see cref="setTab"/> is true.</summary>
    public CollectionType collectionType = CollectionType.NONE;
    public bool setScroll;

    /// <summary>Whether the player can scroll, if <see cref="setScroll"/> is true.</summary>
    public bool enableScroll = true;

    /// <summary>True if the list scrolls to the collection of an item that can be placed.</summary>
    public bool setItemCollection;

    protected override void RunCommand()
    {
        if (setTab)
            GameData.Collections.selectedTab = collectionType;

        if (tutorialController.World.Scenes.Find<CollectionsBuildingMenu>() is not { } menu)
            return;

        if (setScroll)
            SetScrollUntilTutorialEnds(menu);
        if (setItemCollection)
            ScrollToPlaceableItem(menu);
    }

    /// <summary>Allows or prevents scrolling. At the end of the tutorial, the player can scroll again.</summary>
    void SetScrollUntilTutorialEnds(CollectionsBuildingMenu menu)
    {
        tutorialStage.EnsureUndoAction(changedThing: nameof(enableScroll), undo: () => SetScroll(menu, canScroll: true));
        SetScroll(menu, enableScroll);
    }

    /// <summary>Scrolls the list to the collection of an item that the player can place, if there is one.</summary>
    static void ScrollToPlaceableItem(CollectionsBuildingMenu menu)
    {
        var placeableItems = NotificationHelper.GetItemsPlaceableOnCollections();
        if (placeableItems.Count > 0)
            menu.JumpTo(placeableItems[0].itemConfig!);
    }

    static void SetScroll(CollectionsBuildingMenu menu, bool canScroll)
    {
        if (!menu.IsDestroyed)
            menu.GetCollectionScrollsView().ForEach(scroll => scroll.Object.Get<Scroller>()!.Draggable = canScroll);
    }
}
