namespace Vantor;

/// <summary>A pedestal in the 3D room of a collection, and the item on it.</summary>
public class CollectionPositionComponent : Component
{
    /// <summary>The seconds in which a pedestal moves to the front of the room or back.</summary>
    public const float MoveSeconds = 0.45f;

    /// <summary>The height in metres from which a placed item falls.</summary>
    const float DropHeight = 4.8f;

    /// <summary>The height in metres to which the item bounces after its fall.</summary>
    const float BounceHeight = 0.28f;
    const float BounceSeconds = 0.3f;

    /// <summary>The height of the pedestal's top in metres.</summary>
    const float PedestalHeight = 0.6f;

    /// <summary>How much of a selected item the camera shows. At 0 the camera is closest to the item, and at 1 the whole item is in view.</summary>
    const float CameraViewSize = 0.5f;

    /// <summary>The states of the pedestal's model.</summary>
    const string LampsOff = "", LampsOn = "lit";

    static readonly ParticleStyle dustStyle =
        ParticleStyle.Dust with
        {
            ParticlesAtStart = 16,
            StartArea = new(0.7f, 0, 0.7f),
            SpeedSpread = new(1.1f, 0.3f, 1.1f),
            SizeOverTime = new(0.12f, 0.26f, 0),
        };

    /// <summary>The number of the slot, starting at 1.</summary>
    public int index;
    public ScaleTransition scaleTransition = null!;
    public MoveTransition moveTransition = null!;
    public ModelView pedestalModel = null!;

    /// <summary>The item on the pedestal, or null while none is loaded.</summary>
    public ItemView? itemView;

    /// <summary>The point at which the camera looks while the item is selected, and the radius around it that the camera must show.</summary>
    (SceneObject? Target, float Radius) cameraTarget;
    ParticleEffect? dustEffect;

    /// <summary>The number of animations in which an item falls onto this pedestal. They control the item's look until they end.</summary>
    int dropCount;

    public bool IsItemFalling => dropCount > 0;

    /// <summary>True if the pedestal is at the front of the room, or on its way there.</summary>
    public bool IsInFront => moveTransition.hasEntered;

    public bool HasItem() => itemView is not null;

    public ItemView? GetItem() => itemView;

    public int GetIndex() => index;

    public (SceneObject? Target, float Radius) GetCameraTarget() => cameraTarget;

    public bool CheckIsItem(string itemName) => itemView?.Object.Name == itemName;

    public bool IsShow() => scaleTransition.hasEntered;

    /// <summary>Places the model of an item on the pedestal. Items without a model of their own are shown as a box.</summary>
    /// <param name="addressableID">The id of the item.</param>
    /// <param name="collectionSaveData">The player's progress in the collection, which decides whether the item is shown as missing.</param>
    /// <param name="showItem">False to hide the pedestal and its item at first.</param>
    public void Load3DObject(string addressableID, CollectionSaveData? collectionSaveData, bool showItem)
    {
        ReleaseItem3D();
        itemView = BuildItem(addressableID);
        cameraTarget = HelperCore.GetTargetCameraItem(itemView, CameraViewSize);

        itemView.Object.SetActive(showItem);
        ShowPedestal(showItem, immediate: true);
        if (collectionSaveData is not null)
            UpdateItemState(collectionSaveData);
    }

    /// <summary>Builds the model of an item in its displayed size, standing on the pedestal.</summary>
    ItemView BuildItem(string itemConfigId)
    {
        var model = ModelLibrary.Shared.ContainsModel(itemConfigId) ? itemConfigId : "box_collection";
        var item = ItemModelFactory.BuildItemModel(Object, model, static itemObject => itemObject.Add<ItemView>());
        item.Name = itemConfigId;
        item.LocalScale = new(GetItemScale(item, itemConfigId));
        item.LocalPosition = ItemModelFactory.GetPositionOnSurface(item, PedestalHeight);

        var view = item.Get<ItemView>()!;
        view.SetVisibility(visible: true, rendererOnly: false);
        return view;
    }

    /// <summary>Returns the scale at which the item's longest side has 0.85 to 1.2 metres, depending on the item's size number.</summary>
    static float GetItemScale(SceneObject item, string itemConfigId)
    {
        var sizeNumber = GameData.Items.GetItemById(itemConfigId)?.Data.size ?? 1;
        var wantedLength = MathF.Min(1.2f, 0.8f + 0.05f * sizeNumber);
        return wantedLength / item.Get<ModelView>()!.Model.Bounds.LongestSide;
    }

    /// <summary>Shows whether the player has placed the item. The pedestal's lamps are on if it is placed. A missing item is only a shape.</summary>
    public void UpdateItemState(CollectionSaveData? collectionSaveData)
    {
        if (itemView is null || IsItemFalling)
            return;

        // without a save, the player hasn't started the collection
        var isMissing = collectionSaveData is null || RuntimeCollectionsScriptable.CheckHideItem(collectionSaveData, index);
        pedestalModel.ModelStateName = isMissing ? LampsOff : LampsOn;
        if (!isMissing)
        {
            itemView.SetNormal();
            return;
        }

        var wasCompletedBefore = collectionSaveData is not null && RuntimeCollectionsScriptable.CheckCompleteAgain(collectionSaveData);
        ShowOnlyShape(itemView, isGrey: wasCompletedBefore);
    }

    /// <summary>Shows the item as a shape without details, which is grey or black.</summary>
    static void ShowOnlyShape(ItemView item, bool isGrey) => item.SetHide(hideItem: true, onlyShadow: isGrey);

    /// <summary>Shows the item while the player looks at it from close by. The item is dark only if the player has never placed it in the collection.</summary>
    public void SetSelectedItemState(CollectionItemData selectedSlotCollection)
    {
        if (itemView is null)
            return;

        var wasNeverPlaced = CheckSelectedHideItem(selectedSlotCollection);
        if (wasNeverPlaced)
            ShowOnlyShape(itemView, isGrey: false);
        else
            itemView.SetNormal();
    }

    /// <summary>Returns whether the player has never placed the item in the collection.</summary>
    public bool CheckSelectedHideItem(CollectionItemData selectedSlotCollection)
    {
        var save = selectedSlotCollection.collectionSaveData;
        if (save is null)
            return true;

        return !save.HasCompletedAtLeastOnceTime() && RuntimeCollectionsScriptable.CheckHideItem(save, index);
    }

    /// <summary>Shows or hides the pedestal with its item, at once or by an animation.</summary>
    public void ShowItem(bool show, bool immediate)
    {
        if (immediate)
            scaleTransition.SetState(show);
        else
            scaleTransition.DoTween(show);
    }

    public void ShowPedestal(bool show, bool immediate) => ShowItem(show, immediate);

    public void ShowImmediate(bool show) => ShowItem(show, immediate: true);

    /// <summary>Sets how long the pedestal waits before it moves to the front of the room.</summary>
    public void SetDelayBeforeMove(float seconds) => moveTransition.enterDelay = seconds;

    /// <summary>Moves the pedestal to the middle of the room, or back to its place.</summary>
    public void MoveItemToCenter(bool moveCenter) => moveTransition.DoTween(moveCenter);

    /// <summary>Lets the item fall onto the pedestal and bounce, then switches on the pedestal's lamps.</summary>
    public IEnumerator AnimateItemPlacement(float fallSeconds)
    {
        if (itemView is not { } item)
            yield break;

        // while this isn't 0, UpdateItemState doesn't change the item
        dropCount++;
        try
        {
            var restPosition = ItemModelFactory.GetPositionOnSurface(item.Object, PedestalHeight);
            pedestalModel.ModelStateName = LampsOff;
            item.SetNormal();
            item.Object.LocalPosition = restPosition + new Vector3(0, DropHeight, 0);

            // the item is already fast when it comes into view, so that the player doesn't look at an empty pedestal
            yield return item.Object.TweenLocalPosition(restPosition, fallSeconds, Ease.Linear);

            PlayDust();
            HelperCore.TriggerAudio(AudioList.HAUL_ADD_ITEM);
            yield return item.Object.TweenLocalPosition(restPosition + new Vector3(0, BounceHeight, 0), BounceSeconds / 2, Ease.QuadOut);
            yield return item.Object.TweenLocalPosition(restPosition, BounceSeconds / 2, Ease.QuadIn);

            pedestalModel.ModelStateName = LampsOn;
            FlashItem();
        }
        finally
        {
            dropCount--;
        }
    }

    /// <summary>Lets one cloud of dust rise from the pedestal.</summary>
    void PlayDust()
    {
        dustEffect ??= CreateDustEffect();
        dustEffect.Play();

        // particles that have started fly on, but no new ones follow
        dustEffect.Stop();
    }

    ParticleEffect CreateDustEffect()
    {
        var dust = new SceneObject("dust", Object) { LocalPosition = new(0, PedestalHeight, 0) };
        return dust.Add<ParticleEffect>(static particles =>
        {
            particles.PlaysOnEnable = false;
            particles.Style = dustStyle;
        });
    }

    /// <summary>Lets the item glow for a moment.</summary>
    public void FlashItem()
    {
        if (itemView is not { } item)
            return;

        const float strongestGlow = 0.4f;
        item.TweenValue(read: static () => strongestGlow, to: 0, write: item.SetGlowStrength, seconds: 0.6f);
    }

    /// <summary>Removes the item from the pedestal.</summary>
    public void ReleaseItem3D()
    {
        cameraTarget.Target?.Destroy();
        cameraTarget = default;
        itemView?.Object.Destroy();
        itemView = null;
    }
}
