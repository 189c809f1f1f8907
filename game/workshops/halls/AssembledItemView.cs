namespace Vantor;

/// <summary>The model of a vehicle or of its frame. Its parts can be mounted and removed one by one.</summary>
public class AssembledItemView : ItemView
{
    const float BlockHeight = 0.06f, TurnSpeed = 180 / AssembledPartView.CameraBlendSeconds;

    readonly Listeners enabledListeners = new();
    AssembledPartView? focusedPart;
    float vehicleAngle, targetVehicleAngle;

    /// <summary>The removable parts of the vehicle. Parts of the same kind are mounted in the order of this array.</summary>
    public AssembledPartView[] parts = [];

    /// <summary>The collider that encloses the whole model.</summary>
    public BoxCollider? mainCollider;

    /// <summary>The vehicle's model without the parts that can be removed.</summary>
    public ModelView? bodyModel;

    /// <summary>The blocks on which the vehicle stands until it is finished.</summary>
    public SceneObject? supportBlocks;

    protected override void OnEnabled() => enabledListeners.Add<TriggerAssembleFocusOnPart>(DoFocusOnPart).Add<TriggerAssemblePartFeedback>(DoPartFeedback);

    protected override void OnDisabled() => enabledListeners.RemoveAll();

    /// <summary>Shows the vehicle in its colours if its state is NORMAL. Otherwise shows it unpainted and on blocks.</summary>
    public override void SetMaterial(ItemState newStatus, bool hideItem, bool onlyShadow)
    {
        if (itemData?.itemConfig?.Data.itemType == ItemType.ASSEMBLED_ITEM)
            SetAllPartsEnabled(true);
        ShowWholeVehicle();
        var isFinished = newStatus == ItemState.NORMAL;
        supportBlocks?.SetActive(!isFinished);
        bodyModel?.Object.LocalPosition = new(0, isFinished ? 0 : BlockHeight, 0);
        bodyModel?.SkinName = isFinished ? "" : VehicleFactory.PrimerSkin;
        base.SetMaterial(ItemState.NORMAL, hideItem, false);
    }

    public void SetAllPartsEnabled(bool doEnable)
    {
        foreach (var part in parts)
            part.SetCompletedStatus(doEnable, alsoSetVisual: true);
    }

    /// <summary>Mounts the given number of parts of one kind on the vehicle, and removes the others of this kind.</summary>
    public void SetEnabledParts(string partConfigId, int amountCompleted)
    {
        foreach (var part in parts)
            if (part.IsEquivalentPart(partConfigId))
                part.SetCompletedStatus(amountCompleted-- > 0, alsoSetVisual: true);
    }

    /// <summary>Mounts the given parts on the vehicle and removes all others. Parts that are already in the right state aren't animated again.</summary>
    public void SetEnabledParts(IEnumerable<string> partIds)
    {
        var missing = partIds.ToList();
        foreach (var part in parts)
            if (part.isAssembled && !missing.Remove(missing.Find(part.IsEquivalentPart) ?? ""))
                part.SetCompletedStatus(false, alsoSetVisual: true);
        foreach (var id in missing)
            FindPart(id, isAssembled: false)?.SetCompletedStatus(true, alsoSetVisual: true);
    }

    public void DisableAllPartsCameras(AssembledPartView? ignoredPart)
    {
        foreach (var part in parts)
            if (part != ignoredPart)
                part.SetCameraEnabled(false);
    }

    public bool IsAnyPartCameraEnabled() => Array.Exists(parts, static part => part.GetIsCameraEnabled());

    AssembledPartView? FindPart(string partConfigId, bool isAssembled) =>
        Array.Find(parts, part => part.isAssembled == isAssembled && part.IsEquivalentPart(partConfigId));

    /// <summary>Ends the close-up of a part and shows the whole vehicle.</summary>
    public void ShowWholeVehicle()
    {
        focusedPart = null;
        DisableAllPartsCameras(null);
        targetVehicleAngle = 0;
    }

    /// <summary>Moves the camera close to the place of a missing part. An empty id shows the whole vehicle.</summary>
    void DoFocusOnPart(TriggerAssembleFocusOnPart focus)
    {
        if (focus.partConfigId.Length == 0)
        {
            ShowWholeVehicle();
            return;
        }

        if (FindPart(focus.partConfigId, isAssembled: false) is { } part)
            FocusOnPart(part);
    }

    void FocusOnPart(AssembledPartView part)
    {
        focusedPart = part;
        if (!part.GetIsCameraEnabled() && IsAnyPartCameraEnabled())
            part.DoCameraFocusWithFadeFeedback(() =>
            {
                // does nothing if the player has selected another part in the meantime
                if (focusedPart != part)
                    return;

                part.SetCameraEnabled(true);
                DisableAllPartsCameras(part);
                SetVehicleAngle(targetVehicleAngle = part.vehicleAngle);
            });
        else
        {
            part.SetCameraEnabled(true);
            targetVehicleAngle = part.vehicleAngle;
        }
    }

    void SetVehicleAngle(float degrees)
    {
        vehicleAngle = degrees;
        Object.LocalEulerAngles = new(0, degrees, 0);
    }

    protected override void OnStep()
    {
        if (vehicleAngle != targetVehicleAngle)
            SetVehicleAngle(
                vehicleAngle + Math.Clamp(targetVehicleAngle - vehicleAngle, -TurnSpeed * World.Time.DeltaSeconds, TurnSpeed * World.Time.DeltaSeconds));
    }

    void DoPartFeedback(TriggerAssemblePartFeedback feedback)
    {
        if (feedback.feedbackType == TriggerAssemblePartFeedback.AssembleFeedbackType.DISMANTLE)
            FindPart(feedback.partConfigId, isAssembled: true)?.DoRemovingFeedback();
        else if (FindPart(feedback.partConfigId, isAssembled: false) is { } part)
        {
            // moves the camera to each new part, so that the player sees it arrive
            FocusOnPart(part);
            part.DoPositioningFeedback();
        }
    }
}
