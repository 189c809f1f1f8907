namespace Vantor.Assemble;

/// <summary>
/// The 3D room of a vehicle hall: a bay behind a gate. While a vehicle is being assembled, the gate is closed, and light and noise come through it.
/// </summary>
public sealed partial class HallRoom : Component
{
    /// <summary>The time that the gate needs to open or close, in seconds.</summary>
    public const float GateSeconds = 1.1f;

    const float DriveSeconds = 3.4f, Flicker = 0.35f, KnockSeconds = 0.9f, LeaveSeconds = 1.2f, DriveAwayDistance = 13, ClimbRate = 0.3f, FarewellSeconds = 2;

    // angles of the vehicle, in degrees: in the bay, while it drives out, and outside
    const float SideAngle = -18, NoseAngle = -90, ShownAngle = -40;

    // the largest size in metres with which a vehicle fits through the gate
    const float Length = 4.6f, BoatLength = 5.4f, Height = 2.9f;

    static readonly Vector3 bay = new(0, 0, -3), besideBay = new(-3.1f, 0, -4.7f);

    /// <summary>A leaf of the gate: its position and angle while the gate is closed, and how much both change until the gate is open.</summary>
    readonly record struct GateLeaf(SceneObject Object, Vector3 Place, float Angle, Vector3 Way, float Turn);

    readonly PlayAudioData gateSound = new() { audioClip = AudioList.ASSEMBLY_REVEAL_OPEN_GATE },
        noise = new() { audioClip = AudioList.WORKSHOP_HAMMERING, audioType = AudioType.AMBIENCE };
    readonly List<GateLeaf> leaves = [];
    PlayAudioData start = null!;
    SceneObject gate = null!, glow = null!, gold = null!;
    ModelView worker = null!;
    Lamp workLight = null!;
    ParticleEffect fanfare = null!, moreSparks = null!;
    ParticleEffect[] signs = [];
    VirtualCamera closeCamera = null!, revealCamera = null!;
    Vector3 outside;
    float openness = 1;
    double nextKnock, farewellUntil;
    bool isWorking, isManaged, isFilled;

    /// <summary>The camera that shows the whole front of the hall.</summary>
    public VirtualCamera frontCamera { get; private set; } = null!;

    /// <summary>Shows the bays of all slots, if the hall has several slots.</summary>
    public HallBays bays { get; private set; } = null!;

    /// <summary>The parent of the vehicle that the player is working on.</summary>
    public SceneObject vehicleParent { get; private set; } = null!;

    public FrameType frameType { get; private set; }

    bool isHarbour => frameType == FrameType.WATERCRAFT;

    public bool IsOpen { get; private set; } = true;

    /// <summary>True while a vehicle is being assembled behind the gate. Changing it switches the light and the noise on or off.</summary>
    public bool IsWorking
    {
        get => isWorking;
        set
        {
            if (isWorking == value)
                return;
            isWorking = value;
            glow.SetActive(value);
            workLight.Object.SetActive(value);
            foreach (var leaf in leaves)
                leaf.Object.Get<ModelView>()!.State = value ? "busy" : "";
            foreach (var sign in signs)
                if (value)
                    sign.Play();
                else
                    sign.Stop();
            ShowSparks();
            Send(new TriggerAudio(noise, mustStop: !value));
        }
    }

    /// <summary>True while the player has a manager for this hall. The worker then helps to build, and more sparks fly.</summary>
    public bool HasManager
    {
        get => isManaged;
        set
        {
            if (isManaged && !value)
                farewellUntil = World.Time.Now + FarewellSeconds;
            isManaged = value;
            ShowSparks();
        }
    }

    /// <summary>True while golden light shines through the closed gate. It ends when the gate opens.</summary>
    public bool IsGolden
    {
        get;
        set
        {
            field = value;
            gold.SetActive(value);
            workLight.Colour = value ? goldenTorch : plainTorch;
        }
    }

    void ShowSparks()
    {
        if (isWorking && isManaged)
            moreSparks.Play();
        else
            moreSparks.Stop();
    }

    public void SetGateIsOpen(bool isOpen)
    {
        if (IsOpen == isOpen)
            return;
        IsOpen = isOpen;
        if (isOpen)
        {
            vehicleParent.SetActive(true);
            IsGolden = false;
        }
        World.Tweens.Kill(gate);
        gate.LocalPosition = Vector3.Zero;
        gate.TweenValue(() => openness, isOpen ? 1 : 0, SetOpenness, GateSeconds, isOpen ? Ease.QuadInOut : Ease.QuadIn);
        UpdateCamera();
    }

    void SetOpenness(float progress)
    {
        openness = progress;
        foreach (var leaf in leaves)
        {
            leaf.Object.LocalPosition = leaf.Place + leaf.Way * progress;
            leaf.Object.LocalAngles = new(0, leaf.Angle + leaf.Turn * progress, 0);
        }
    }

    /// <summary>Shows the vehicle from near if the gate is open and there is a vehicle. Otherwise shows the front of the hall.</summary>
    void UpdateCamera() => closeCamera.Object.SetActive(IsOpen && isFilled);

    /// <summary>Scales a vehicle so that it fits through the gate, and puts it into the bay.</summary>
    public void PutInBay(AssembledItemView vehicle)
    {
        var sides = vehicle.body!.Model.Bounds.Size;
        vehicleParent.LocalScale = new(MathF.Min((isHarbour ? BoatLength : Length) / MathF.Max(sides.X, sides.Z), Height / sides.Y));
        (vehicleParent.LocalPosition, vehicleParent.LocalAngles) = (bay, new(0, SideAngle, 0));
        revealCamera.Object.SetActive(false);
        // hides a vehicle that has been loaded while the gate is closed
        vehicleParent.SetActive(IsOpen);
        isFilled = true;
        UpdateCamera();
    }

    /// <summary>Switches to the camera for an empty bay, after the vehicle was removed.</summary>
    public void ClearBay()
    {
        isFilled = false;
        revealCamera.Object.SetActive(false);
        UpdateCamera();
    }

    /// <summary>Lets the finished vehicle drive out of the gate, while the camera moves around it.</summary>
    public IEnumerator DriveOut(AssembledItemView vehicle)
    {
        vehicleParent.LocalAngles = new(0, NoseAngle, 0);
        Send(new TriggerAudio(gateSound));
        SetGateIsOpen(true);
        closeCamera.Object.SetActive(false);
        var animator = vehicle.Object.Add<VehicleAnimator>(component =>
        {
            component.vehicle = vehicle;
            component.isAfloat = isHarbour;
        });
        yield return new WaitSeconds(GateSeconds * 0.8f);
        // the vehicle is destroyed if the player leaves the page in the meantime
        if (vehicle.IsDestroyed)
            yield break;
        Send(new TriggerAudio(start));
        revealCamera.Object.SetActive(true);
        var (startTime, rolledDistance) = (World.Time.Now, 0f);
        for (var progress = 0f; progress < 1;)
        {
            progress = Math.Min(1, (float)(World.Time.Now - startTime) / DriveSeconds);
            // the second half of the way is outside the hall, where a boat glides down into the water
            var outsideProgress = Ease.QuadInOut.At(MathF.Max(0, progress * 2 - 1));
            vehicleParent.LocalPosition = Vector3.Lerp(bay, outside, Ease.QuadInOut.At(progress)) with { Y = outside.Y * outsideProgress };
            vehicleParent.LocalAngles = new(0, Maths.Lerp(NoseAngle, ShownAngle, outsideProgress), 0);
            var distance = Vector3.Distance(bay, vehicleParent.LocalPosition);
            animator.RollWheels(distance - rolledDistance);
            rolledDistance = distance;
            yield return null;
            if (vehicle.IsDestroyed)
                yield break;
        }
        fanfare.Object.LocalPosition = vehicleParent.LocalPosition + new Vector3(0, 0.6f, -0.4f);
        fanfare.Play();
        yield return new WaitSeconds(0.7f);
    }

    /// <summary>Lets the collected vehicle drive away. An aircraft takes off.</summary>
    public async Task DriveAway(AssembledItemView vehicle)
    {
        var (startTime, from, rolledDistance) = (World.Time.Now, vehicleParent.LocalPosition, 0f);
        var heading = Vector3.Transform(Vector3.UnitX, vehicleParent.LocalRotation) + new Vector3(0, frameType == FrameType.AIRCRAFT ? ClimbRate : 0, 0);
        for (var progress = 0f; progress < 1 && !vehicle.IsDestroyed;)
        {
            progress = Math.Min(1, (float)(World.Time.Now - startTime) / LeaveSeconds);
            var distance = DriveAwayDistance * progress * progress;
            vehicleParent.LocalPosition = from + heading * distance;
            vehicle.Object.Get<VehicleAnimator>()?.RollWheels(distance - rolledDistance);
            rolledDistance = distance;
            await Wait.NextFrame();
        }
    }

    protected override void OnStep()
    {
        var time = (float)World.Time.Now;
        if (isWorking)
        {
            var flash = MathF.Sin(time * 23) * MathF.Sin(time * 7);
            workLight.Strength = 1.9f + Flicker * 2 * flash;
            if (World.Time.Now > nextKnock)
            {
                nextKnock = World.Time.Now + (isManaged ? KnockSeconds / 2 : KnockSeconds);
                gate.TweenShake(0.16f, new(0.012f, 0.01f, 0.03f), 26);
            }
        }
        worker.Object.LocalPosition = bays.bayCamera.Object.ActiveSelf ? bays.WorkerPosition : besideBay;
        // the worker looks happy when a vehicle is revealed, and when the manager's contract has just ended
        worker.State = revealCamera.Object.ActiveSelf || World.Time.Now < farewellUntil ? "happy" : isManaged ? "act_work" : "neutral";
        worker.Object.LocalScale = new(WorkerSize, WorkerSize * (1 + 0.008f * MathF.Sin(time * 2.1f)), WorkerSize);
        if (revealCamera.Object.ActiveSelf)
        {
            // moves the camera back on narrow screens, where the panel covers more of the picture
            var (screen, angle) = (World.Ui.ScreenSize, RevealAngle + RevealSwing * MathF.Sin(time * 0.4f));
            var distance = RevealDistance * MathF.Max(1, 1.7f * screen.Y / screen.X);
            revealCamera.Offset = new Vector3(MathF.Sin(angle), 0.24f, MathF.Cos(angle)) * distance;
        }
    }

    protected override void OnDisabled() => IsWorking = IsGolden = false;
}
