namespace Vantor.UI;

/// <summary>The plus button at a pedestal whose item the player owns.</summary>
public class PinCollection : Component
{
    public SceneObject addGroup = null!;

    /// <summary>The button's scale far from the camera and near it, and the distances (near, then far) between which it changes, in metres.</summary>
    public float maxSizeUi = 1.1f, minSizeUi = 0.5f, minCameraDis = 3, maxCameraDis = 15;

    VirtualCamera? collectionCamera;
    Action<PinCollection>? callbackAddItem;
    Vector3 centre;
    string collectionId = "";
    CollectionSlotData? collectionSlotData;
    bool updateSize;

    public bool addedItem { get; private set; }

    static RuntimeCollectionScriptableData Collections => DataContainers.Get<RuntimeCollectionsScriptable>().CurrentData;

    static bool IsVisiting => DataContainers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity;

    public string GetCollectionId() => collectionId;

    public int GetSlotNumber() => collectionSlotData?.slotNumber ?? 0;

    public CollectionSlotData? GetCollectionSlotData() => collectionSlotData;

    public SceneObject GetAddItemObject() => addGroup;

    public void SetAddItemCallback(Action<PinCollection> callback) => callbackAddItem = callback;

    /// <param name="centerItem">The centre of the item in the world.</param>
    public void SetSlotCollection(string collectionId, CollectionSlotData collectionSlotData,
        bool addedItem, Vector3 centerItem, VirtualCamera collectionCamera)
    {
        ResetSlot();
        (this.collectionId, this.collectionSlotData, this.addedItem, this.collectionCamera) = (collectionId, collectionSlotData, addedItem, collectionCamera);
        SetPosition(centerItem);
        UpdateSlotState();
    }

    public void SetPosition(Vector3 centerItem) => centre = centerItem;

    public void ResetSlot()
    {
        addedItem = false;
        ShowAddButton(false);
    }

    /// <summary>True if the slot is empty and the player has its item in the storage.</summary>
    public bool CanAdd =>
        collectionSlotData is { } slot && !IsVisiting && Collections.selectedCollectionSaveData is var save && save?.SlotItemHasPlaced(slot.slotNumber) != true
        && save?.HasCompletedMaxTimes() != true && DataContainers.Get<RuntimePlayerInventoryScriptable>().Data.ContainsNormalStateItem(slot.itemConfigId);

    public void UpdateSlotState()
    {
        if (collectionSlotData is not { } slot)
            return;
        addedItem = Collections.selectedCollectionSaveData?.SlotItemHasPlaced(slot.slotNumber) == true;
        ShowAddButton(CanAdd);
    }

    public void ShowAddButton(bool show)
    {
        addGroup.SetActive(show);
        updateSize = show;
    }

    public void OnClickToAdd() => callbackAddItem?.Invoke(this);

    protected override void OnLateStep()
    {
        if (!updateSize || collectionCamera.OrNull() is not { } camera)
            return;
        var pixel = World.Cameras.ToScreen(centre);
        Object.Position = new(pixel.X, pixel.Y, 0);
        var distance = Vector3.Distance(centre, camera.Object.Position);
        Object.LocalScale = new(GetSize(distance));
    }

    /// <summary>Returns the button's scale at a distance from the camera.</summary>
    public float GetSize(float distance)
    {
        var share = maxCameraDis == minCameraDis ? 0 : Math.Clamp((distance - minCameraDis) / (maxCameraDis - minCameraDis), 0, 1);
        return minSizeUi + share * (maxSizeUi - minSizeUi);
    }
}
