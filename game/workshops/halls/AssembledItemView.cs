namespace Vantor;

/// <summary>The model of a vehicle or of its frame. Its parts can be mounted and removed one by one.</summary>
public class AssembledItemView : ItemView
{
    /// <summary>How much higher a vehicle stands on its blocks than on the floor, in units of the vehicle's model.</summary>
    public const float BlockHeight = 0.06f;

    /// <summary>How fast the vehicle turns at most to show a part, in degrees per second.</summary>
    const float MaxTurnSpeed = 130;

    readonly Listeners enabledListeners = new();

    /// <summary>The new parts that haven't been mounted yet. They fly to the vehicle one after another.</summary>
    readonly Queue<AssembledPartView> partsToMount = [];

    /// <summary>The place that the player has selected while new parts were being mounted. The close-up shows it afterwards.</summary>
    TriggerAssembleFocusOnPart? nextFocus;
    AssembledPartView? focusedPart;
    float vehicleAngle, targetAngle;

    /// <summary>The angle by which the vehicle is turned to show a part, in degrees.</summary>
    public float VehicleAngle => vehicleAngle;

    /// <summary>True while the vehicle turns to show a part, or the whole vehicle again.</summary>
    public bool IsTurning => vehicleAngle != targetAngle;

    /// <summary>True from the moment when the player adds a part until the vehicle may turn to another one.</summary>
    public bool IsMountingParts => partsToMount.Count > 0;

    /// <summary>The object in the middle of the empty place that the close-up shows; null after its part has arrived, and while the whole vehicle is shown.
    /// </summary>
    public SceneObject? FocusedPlace => focusedPart is { HasArrived: false } ? focusedPart.centre : null;

    /// <summary>The position on the screen from which new parts fly to the vehicle, such as that of their card.</summary>
    public Vector2 PartStartOnScreen { get; set; }

    /// <summary>The removable parts of the vehicle. Parts of the same kind are mounted in the order of this array.</summary>
    public AssembledPartView[] parts = [];

    /// <summary>The collider that encloses the whole model.</summary>
    public BoxCollider? mainCollider;

    /// <summary>The vehicle's model without the parts that can be removed.</summary>
    public ModelView? bodyModel;

    /// <summary>The blocks on which the vehicle stands until it is finished.</summary>
    public SceneObject? supportBlocks;

    /// <summary>The parent of the cameras for close-ups. It doesn't turn with the vehicle.</summary>
    public SceneObject closeUpCameras = null!;

    protected override void OnEnabled() => enabledListeners
        .Add<TriggerAssembleFocusOnPart>(DoFocusOnPart)
        .Add<TriggerAssemblePartFeedback>(DoPartFeedback);

    protected override void OnDisabled()
    {
        enabledListeners.RemoveAll();
        partsToMount.Clear();
    }

    /// <summary>Shows the vehicle painted and without blocks, as it looks when it is finished.</summary>
    public void ShowAsFinished() => ShowWholeVehicle(isFinished: true, isHidden: false);

    /// <summary>Shows the vehicle unpainted and on blocks.</summary>
    public void ShowAsUnfinished() => ShowWholeVehicle(isFinished: false, isHidden: false);

    /// <summary>Shows the vehicle as finished if its state is NORMAL, and otherwise as unfinished.</summary>
    /// <param name="onlyShadow">Not used, because the outline of a hidden vehicle is always black.</param>
    public override void SetMaterial(ItemState newStatus, bool hideItem, bool onlyShadow) =>
        ShowWholeVehicle(isFinished: newStatus == ItemState.NORMAL, isHidden: hideItem);

    /// <summary>Ends the close-up of a part, and shows the whole vehicle as finished or unfinished. A hidden vehicle is only a black outline.</summary>
    void ShowWholeVehicle(bool isFinished, bool isHidden)
    {
        StopMountingParts();
        EndCloseUp();

        // a vehicle that the player owns has all its parts; only a vehicle frame can lack some
        var isAssembledVehicle = itemData?.itemConfig?.Data.itemType == ItemType.ASSEMBLED_ITEM;
        if (isAssembledVehicle)
            MountAllParts();

        ShowPaintAndBlocks(isFinished);
        ShowModelOrBlackOutline(isHidden);
    }

    /// <summary>Shows the model, but never in the colours of a broken item, because an unfinished vehicle isn't broken.</summary>
    void ShowModelOrBlackOutline(bool isHidden) => base.SetMaterial(ItemState.NORMAL, hideItem: isHidden, onlyShadow: false);

    /// <summary>Puts a finished boat back on its blocks, on which it glides into the water.</summary>
    public void PutOnBlocks()
    {
        supportBlocks?.SetActive(true);
        bodyModel?.Object.LocalPosition = new(0, BlockHeight, 0);
    }

    /// <summary>Shows a finished vehicle painted and on the floor, and an unfinished one unpainted and on blocks.</summary>
    void ShowPaintAndBlocks(bool isFinished)
    {
        supportBlocks?.SetActive(!isFinished);
        bodyModel?.Object.LocalPosition = new(0, isFinished ? 0 : BlockHeight, 0);
        bodyModel?.SkinName = isFinished ? "" : VehicleFactory.PrimerSkin;
    }

    /// <summary>Lets all parts of one kind that lie on the floor fly to their card.</summary>
    public void PutPartsAwayFromFloor(string partConfigId, Vector2 cardOnScreen)
    {
        foreach (var part in parts)
            if (part.IsEquivalentPart(partConfigId))
                part.PutAwayFromFloor(cardOnScreen);
    }

    public void MountAllParts() => SetAllPartsEnabled(true);

    /// <summary>Shows the bare vehicle, on which all its parts then grow one after another.</summary>
    /// <param name="seconds">The time after which the last part appears.</param>
    public void GrowAllParts(float seconds)
    {
        const float secondsBeforeFirstPart = 0.2f;
        var secondsBetweenParts = (seconds - secondsBeforeFirstPart) / Math.Max(1, parts.Length - 1);
        foreach (var (index, part) in parts.Index())
            part.GrowOnVehicle(delaySeconds: secondsBeforeFirstPart + index * secondsBetweenParts);
    }

    /// <summary>Mounts all parts on the vehicle, or removes all of them.</summary>
    public void SetAllPartsEnabled(bool doEnable)
    {
        foreach (var part in parts)
            part.SetMounted(doEnable);
    }

    /// <summary>Mounts as many parts of one kind as the player has added to the vehicle, and removes the others of this kind.</summary>
    public void ShowAddedParts(FramePart addedParts) => SetEnabledParts(addedParts.itemConfigId, addedParts.amount);

    /// <summary>Mounts the given number of parts of one kind on the vehicle, and removes the others of this kind.</summary>
    public void SetEnabledParts(string partConfigId, int amountCompleted)
    {
        var partsOfThisKind = parts.Where(part => part.IsEquivalentPart(partConfigId));
        foreach (var (index, part) in partsOfThisKind.Index())
            part.SetMounted(index < amountCompleted);
    }

    /// <summary>Mounts the given parts on the vehicle and removes all others. Parts that are already in the right state aren't animated again.</summary>
    public void SetEnabledParts(IEnumerable<string> partIds)
    {
        // each part that is already mounted removes one id from this list, so the remaining ids are the parts to mount
        var idsToMount = partIds.ToList();
        foreach (var mountedPart in Array.FindAll(parts, static part => part.isAssembled))
        {
            var partId = idsToMount.Find(mountedPart.IsEquivalentPart);
            if (partId is null)
                mountedPart.SetMounted(false);
            else
                idsToMount.Remove(partId);
        }

        foreach (var partId in idsToMount)
            FindPart(partId, isMounted: false)?.SetMounted(true);
    }

    public void DisableAllPartsCameras(AssembledPartView? ignoredPart)
    {
        foreach (var part in parts)
            if (part != ignoredPart)
                part.SetCameraEnabled(false);
    }

    public bool IsAnyPartCameraEnabled() => Array.Exists(parts, static part => part.GetIsCameraEnabled());

    /// <summary>Returns the part of this kind that is mounted next, or the mounted one that is removed next. Parts are removed in reverse order, so that the
    /// same ones are left when the vehicle is shown again later.</summary>
    public AssembledPartView? FindPart(string partConfigId, bool isMounted)
    {
        return isMounted ? Array.FindLast(parts, IsWanted) : Array.Find(parts, IsWanted);

        bool IsWanted(AssembledPartView part) => part.isAssembled == isMounted && part.IsEquivalentPart(partConfigId);
    }

    /// <summary>Ends the close-up of a part and shows the whole vehicle.</summary>
    public void EndCloseUp()
    {
        focusedPart = null;
        DisableAllPartsCameras(ignoredPart: null);
        TurnVehicle(degrees: 0);
    }

    /// <summary>Moves the camera close to the place of a missing part. An empty id shows the whole vehicle.</summary>
    void DoFocusOnPart(TriggerAssembleFocusOnPart focus)
    {
        // the player must see how a new part arrives
        if (IsMountingParts)
        {
            nextFocus = focus;
            return;
        }

        var mustShowWholeVehicle = focus.partConfigId.Length == 0;
        if (mustShowWholeVehicle)
        {
            EndCloseUp();
            return;
        }

        var missingPart = FindPart(focus.partConfigId, isMounted: false);
        if (missingPart is not null)
            FocusOnPart(missingPart);
    }

    /// <summary>Moves the camera close to a part. If it shows another part now, the screen turns black while the camera switches.</summary>
    void FocusOnPart(AssembledPartView part)
    {
        focusedPart = part;
        var isShowingOtherPart = !part.GetIsCameraEnabled() && IsAnyPartCameraEnabled();
        if (isShowingOtherPart)
        {
            part.DoCameraFocusWithFadeFeedback(onScreenBlack: () => SwitchToPart(part));
            return;
        }

        part.SetCameraEnabled(true);
        TurnVehicle(part.vehicleAngle);
    }

    /// <summary>Shows another part at once. Does nothing if the player has selected a different part in the meantime.</summary>
    void SwitchToPart(AssembledPartView part)
    {
        if (focusedPart != part)
            return;

        part.SetCameraEnabled(true);
        DisableAllPartsCameras(ignoredPart: part);

        // turns the vehicle at once, because the screen is black now
        World.Tweens.Kill(this);
        targetAngle = part.vehicleAngle;
        SetVehicleAngle(targetAngle);
    }

    /// <summary>Turns the vehicle to an angle in the shorter direction.</summary>
    void TurnVehicle(float degrees)
    {
        World.Tweens.Kill(this);
        var turn = Maths.GetSignedDegreesBetween(vehicleAngle, degrees);
        targetAngle = vehicleAngle + turn;
        if (!IsTurning)
            return;

        // a small turn ends together with the camera's movement, and a large one takes longer
        var minSeconds = MathF.Abs(turn) / MaxTurnSpeed;
        var seconds = MathF.Max(AssembledPartView.CameraBlendSeconds, minSeconds);
        this.TweenValue(() => vehicleAngle, targetAngle, SetVehicleAngle, seconds, Ease.QuadInOut);
    }

    void SetVehicleAngle(float degrees)
    {
        vehicleAngle = degrees;
        Object.LocalEulerAngles = new(0, degrees, 0);
        closeUpCameras.LocalEulerAngles = new(0, -degrees, 0);
    }

    /// <summary>Animates how a part is mounted on the vehicle or removed from it.</summary>
    void DoPartFeedback(TriggerAssemblePartFeedback feedback)
    {
        if (feedback.feedbackType == TriggerAssemblePartFeedback.AssembleFeedbackType.DISMANTLE)
        {
            // a vehicle without its blocks hangs on the crane of the scrapyard
            var standsOnFloor = supportBlocks?.IsActiveSelf == true;
            var mountedPart = FindPart(feedback.partConfigId, isMounted: true);
            mountedPart?.DoRemovingFeedback(standsOnFloor);
            return;
        }

        var missingPart = FindPart(feedback.partConfigId, isMounted: false);
        if (missingPart is null)
            return;

        missingPart.SetCompletedStatus(isCompleted: true, alsoSetVisual: false);
        partsToMount.Enqueue(missingPart);
        if (partsToMount.Count == 1)
            StartRoutine(nameof(MountParts), MountParts());
    }

    /// <summary>Shows the place of each new part, and then lets the part fly there.</summary>
    IEnumerator MountParts()
    {
        while (partsToMount.TryPeek(out var part))
        {
            // the screen would turn black if the camera of another part were active
            DisableAllPartsCameras(ignoredPart: part);
            FocusOnPart(part);

            // the camera starts to move in the next frame
            do
                yield return null;
            while (IsTurning || World.Cameras.IsBlending);

            Array.Find(parts, other => other.IsInFrontOf(part))?.MakeWay();
            part.DoPositioningFeedback(PartStartOnScreen);
            yield return new WaitSeconds(AssembledPartView.MountSeconds);
            partsToMount.Dequeue();
        }

        if (nextFocus is { } focus)
        {
            nextFocus = null;

            EndCloseUp();
            DoFocusOnPart(focus);
        }
    }

    /// <summary>Shows all new parts in their places at once.</summary>
    void StopMountingParts()
    {
        StopRoutine(nameof(MountParts));
        nextFocus = null;
        while (partsToMount.TryDequeue(out var part))
            part.SetMounted(true);
    }
}
