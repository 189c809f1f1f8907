namespace Vantor.UI;

/// <summary>The plus button at an empty pedestal. The player taps it to place the item that belongs there.</summary>
public class PinCollection : Component
{
    public SceneObject addGroup = null!;

    /// <summary>The largest scale of the button, used when its item is far from the camera. Buttons of near items are smaller.</summary>
    public float maxSizeUi = 1.1f;

    /// <summary>The smallest scale of the button, used when its item is near the camera. Buttons of distant items are larger.</summary>
    public float minSizeUi = 0.5f;

    /// <summary>An item counts as near if its distance from the camera is at most this many metres.</summary>
    public float minCameraDis = 3;

    /// <summary>An item counts as far if its distance from the camera is at least this many metres.</summary>
    public float maxCameraDis = 15;

    VirtualCamera? collectionCamera;
    Action<PinCollection>? callbackAddItem;

    /// <summary>The point in the world over which the button is shown.</summary>
    Vector3 centre;
    string collectionId = "";
    CollectionSlotData? collectionSlotData;

    /// <summary>True while the button is visible and follows its item on the screen.</summary>
    bool updateSize;

    /// <summary>True if the slot already contains its item.</summary>
    public bool addedItem { get; private set; }

    public bool IsShown => updateSize;

    static bool IsVisiting => GameData.Player.isVisitingCity;

    public string GetCollectionId() => collectionId;

    public int GetSlotNumber() => collectionSlotData?.slotNumber ?? 0;

    public CollectionSlotData? GetCollectionSlotData() => collectionSlotData;

    public SceneObject GetAddItemObject() => addGroup;

    public void SetAddItemCallback(Action<PinCollection> callback) => callbackAddItem = callback;

    /// <summary>Links the button with a slot of the collection.</summary>
    /// <param name="centerItem">The centre of the item in the world.</param>
    public void SetSlotCollection(string collectionId, CollectionSlotData collectionSlotData,
        bool addedItem, Vector3 centerItem, VirtualCamera collectionCamera)
    {
        ResetSlot();
        this.collectionId = collectionId;
        this.collectionSlotData = collectionSlotData;
        this.addedItem = addedItem;
        this.collectionCamera = collectionCamera;
        SetPosition(centerItem);
        UpdateSlotState();
    }

    public void SetPosition(Vector3 centerItem) => centre = centerItem;

    public void ResetSlot()
    {
        addedItem = false;
        ShowAddButton(false);
    }

    /// <summary>True if the slot is empty and the player has the item for this slot in the storage.</summary>
    public bool CanPlaceItem
    {
        get
        {
            if (collectionSlotData is not { } slot)
                return false;
            if (IsVisiting)
                return false;

            // without a save, the player hasn't started the collection, and all its slots are empty
            var save = GameData.Collections.selectedCollectionSaveData;
            var isFilled = save is not null && (save.SlotItemHasPlaced(slot.slotNumber) || save.HasCompletedMaxTimes());
            return !isFilled && GameData.Inventory.ContainsNormalStateItem(slot.itemConfigId);
        }
    }

    /// <summary>Shows the button if the slot's item can be placed now.</summary>
    public void UpdateSlotState()
    {
        if (collectionSlotData is not { } slot)
            return;

        addedItem = GameData.Collections.selectedCollectionSaveData?.SlotItemHasPlaced(slot.slotNumber) == true;
        ShowAddButton(CanPlaceItem);
    }

    public void ShowAddButton(bool show)
    {
        addGroup.SetActive(show);
        updateSize = show;
    }

    public void OnClickToAdd() => callbackAddItem?.Invoke(this);

    /// <summary>Keeps the button at the same place as its item on the screen, after the camera has moved.</summary>
    protected override void OnLateStep()
    {
        if (!IsShown)
            return;
        if (collectionCamera.NullIfDestroyed() is not { } camera)
            return;

        var screenPosition = World.Cameras.WorldToScreen(centre);
        Object.Position = new(screenPosition.X, screenPosition.Y, 0);

        var distance = Vector3.Distance(centre, camera.Object.Position);
        Object.LocalScale = new(GetScale(distance));
    }

    /// <summary>Returns the button's scale at a distance from the camera.</summary>
    public float GetScale(float distance)
    {
        var distanceRange = maxCameraDis - minCameraDis;
        var fraction = distanceRange == 0 ? 0 : Math.Clamp((distance - minCameraDis) / distanceRange, 0, 1);
        return minSizeUi + fraction * (maxSizeUi - minSizeUi);
    }
}
