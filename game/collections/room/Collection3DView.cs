namespace Vantor;

/// <summary>The 3D room of one collection: its scenery, and a pedestal for each item.</summary>
public class Collection3DView : Component
{
    public List<CollectionPositionComponent> itemsPositions = [];
    public VirtualCamera camera = null!;
    public RoomPartAnimator partAnimator = null!;
    public CollectionItemData? selectedSlotCollection;

    protected override void OnDestroyed() => ReleaseAllItems3D();

    public VirtualCamera GetCamera() => camera;

    public void SetCollectionCamera(bool show) => camera.Object.SetActive(show);

    public CollectionPositionComponent? GetCollectionPositionByIndex(int index) => itemsPositions.Find(position => position.index == index);

    public CollectionPositionComponent? GetCollectionPositionByName(string itemName) => itemsPositions.Find(position => position.CheckIsItem(itemName));

    /// <summary>Loads the item of each slot onto its pedestal, hidden at first.</summary>
    public async Task LoadAllCollectionItems(CollectionItemData collection)
    {
        selectedSlotCollection = collection;
        ReleaseAllItems3D();

        var slots = collection.collectionData.slotsData;
        await BuildItemModelsInBackground(slots);

        // another collection may have been selected meanwhile
        if (IsDestroyed || selectedSlotCollection != collection)
            return;

        if (slots.Length > itemsPositions.Count)
            VtrLogger.LogException("Collection is bigger than positions");

        foreach (var (slot, position) in slots.Zip(itemsPositions))
            position.Load3DObject(slot.itemConfigId, collection.collectionSaveData, showItem: false);
    }

    /// <summary>Builds the models of the items on another thread, so that the game doesn't stutter.</summary>
    static Task BuildItemModelsInBackground(CollectionSlotData[] slots)
    {
        // some items have no model of their own
        var models = slots.Select(static slot => slot.itemConfigId).Where(ModelLibrary.Shared.ContainsModel);
        return BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes(models.Select(static model => (model, State: ""))));
    }

    /// <summary>Updates which items are shown as missing. Once the collection is complete, also starts the animations of the room.</summary>
    public void UpdateItemsState()
    {
        var save = selectedSlotCollection?.collectionSaveData;
        foreach (var position in itemsPositions)
            position.UpdateItemState(save);

        // without a save, the player hasn't started the collection
        if (save is null)
            return;

        // while the last item is still falling, the animations wait for the celebration that follows
        var isComplete = save.CurrentTimeHasCompleted() && !itemsPositions.Exists(static position => position.IsItemFalling);
        var wasCompleteBefore = save.HasCompletedAtLeastOnceTime();
        if (isComplete || wasCompleteBefore)
            partAnimator.StartAnimation();
    }

    /// <summary>Shows all items that were ever placed in the collection, not only those that are placed now.</summary>
    public void ShowAllItemsState()
    {
        foreach (var position in itemsPositions)
            position.SetSelectedItemState(selectedSlotCollection!);
    }

    /// <summary>Lets all pedestals appear with their items, after the items were loaded. Missing items are dark shapes.</summary>
    public void ShowLoadedItems()
    {
        ActiveAllItems(true);
        ShowAllItems();
        UpdateItemsState();
    }

    /// <summary>Moves one item to the front of the room. An item that is there now returns to its place.</summary>
    public void MoveItemToFront(CollectionPositionComponent selectedPosition)
    {
        // the pedestals must not pass through each other
        var isOtherItemInFront = itemsPositions.Exists(position => position != selectedPosition && position.IsInFront);
        selectedPosition.SetDelayBeforeMove(isOtherItemInFront ? CollectionPositionComponent.MoveSeconds : 0);
        itemsPositions.ForEach(position => position.MoveItemToCenter(position == selectedPosition));
    }

    /// <summary>Moves all items back to their places.</summary>
    public void ShowWholeRoom() => MoveAllItemsToCenter(toCenter: false);

    public void ShowAllItems()
    {
        foreach (var position in itemsPositions)
            position.ShowPedestal(true, immediate: false);
    }

    public void ActiveAllItems(bool active)
    {
        foreach (var position in itemsPositions)
            position.GetItem()?.Object.SetActive(active);
    }

    public void MoveAllItemsToCenter(bool toCenter) => itemsPositions.ForEach(position => position.MoveItemToCenter(toCenter));

    public void ReleaseAllItems3D() => itemsPositions.ForEach(static position => position.ReleaseItem3D());
}
