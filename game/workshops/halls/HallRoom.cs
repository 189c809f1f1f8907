namespace Vantor.Assemble;

/// <summary>A hall: a bay with a gate before it. What is built in secret is betrayed by light and noise under the gate.</summary>
public sealed partial class HallRoom : Component
{
    /// <summary>How long the gate takes.</summary>
    public const float GateSeconds = 1.1f;

    const float DriveSeconds = 3.4f, Flicker = 0.35f, KnockSeconds = 0.9f, LeaveSeconds = 1.2f, LeaveWay = 13, Climb = 0.3f, FarewellSeconds = 2;

    // in the bay it shows its side, outside its nose
    const float SideAngle = -18, NoseAngle = -90, ShownAngle = -40, Length = 4.6f, BoatLength = 5.4f, Height = 2.9f;

    static readonly Vector3 bay = new(0, 0, -3), besideBay = new(-3.1f, 0, -4.7f);

    /// <summary>A part of the gate: its place and angle while it is shut, and how both change until it is open.</summary>
    readonly record struct Leaf(SceneObject Object, Vector3 Place, float Angle, Vector3 Way, float Turn);

    readonly PlayAudioData gateSound = new() { audioClip = AudioList.ASSEMBLY_REVEAL_OPEN_GATE }, noise = new() { audioClip = AudioList.WORKSHOP_HAMMERING, audioType = AudioType.AMBIENCE };
    readonly List<Leaf> leaves = [];
    PlayAudioData start = null!;
    SceneObject gate = null!, glow = null!, gold = null!;
    ModelView worker = null!;
    Lamp torch = null!;
    Particles fanfare = null!, moreSparks = null!;
    Particles[] signs = [];
    VirtualCamera near = null!, reveal = null!;
    Vector3 outside;
    float openness = 1;
    double nextKnock, farewellUntil;
    bool isWorking, isManaged, isFilled;

    /// <summary>Sees the whole front.</summary>
    public VirtualCamera eye { get; private set; } = null!;

    /// <summary>Where all its vehicles stand, if it has several places.</summary>
    public HallBays bays { get; private set; } = null!;

    /// <summary>Where the vehicle stands that the player works on.</summary>
    public SceneObject place { get; private set; } = null!;

    public FrameType kind { get; private set; }

    bool isHarbour => kind == FrameType.WATERCRAFT;

    public bool IsOpen { get; private set; } = true;

    /// <summary>Somebody builds behind the gate.</summary>
    public bool IsWorking
    {
        get => isWorking;
        set
        {
            if (isWorking == value)
                return;
            isWorking = value;
            glow.SetActive(value);
            torch.Object.SetActive(value);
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

    /// <summary>Who otherwise only talks has rolled up his sleeves, and sparks fly.</summary>
    public bool IsManaged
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

    /// <summary>Golden light falls through the crack of the gate, until it opens.</summary>
    public bool IsGolden
    {
        get;
        set
        {
            field = value;
            gold.SetActive(value);
            torch.Colour = value ? goldenTorch : plainTorch;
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
            place.SetActive(true);
            IsGolden = false;
        }
        World.Tweens.Kill(gate);
        gate.LocalPosition = Vector3.Zero;
        gate.TweenValue(() => openness, isOpen ? 1 : 0, SetOpenness, GateSeconds, isOpen ? Ease.QuadInOut : Ease.QuadIn);
        LookIn();
    }

    void SetOpenness(float share)
    {
        openness = share;
        foreach (var leaf in leaves)
        {
            leaf.Object.LocalPosition = leaf.Place + leaf.Way * share;
            leaf.Object.LocalAngles = new(0, leaf.Angle + leaf.Turn * share, 0);
        }
    }

    /// <summary>Whoever works at a vehicle stands before it; everybody else sees the front.</summary>
    void LookIn() => near.Object.SetActive(IsOpen && isFilled);

    /// <summary>Brings a vehicle to the size that fits through the gate, and into the bay.</summary>
    public void PutInBay(AssembledItemView vehicle)
    {
        var sides = vehicle.body!.Model.Bounds.Size;
        place.LocalScale = new(MathF.Min((isHarbour ? BoatLength : Length) / MathF.Max(sides.X, sides.Z), Height / sides.Y));
        (place.LocalPosition, place.LocalAngles) = (bay, new(0, SideAngle, 0));
        reveal.Object.SetActive(false);
        // what comes while the gate falls isn't seen
        place.SetActive(IsOpen);
        isFilled = true;
        LookIn();
    }

    /// <summary>The vehicle has gone.</summary>
    public void Leave()
    {
        isFilled = false;
        reveal.Object.SetActive(false);
        LookIn();
    }

    /// <summary>The finished vehicle comes out by itself, and somebody walks around it.</summary>
    public IEnumerator DriveOut(AssembledItemView vehicle)
    {
        place.LocalAngles = new(0, NoseAngle, 0);
        Send(new TriggerAudio(gateSound));
        SetGateIsOpen(true);
        near.Object.SetActive(false);
        var life = vehicle.Object.Add<VehicleLife>(one =>
        {
            one.vehicle = vehicle;
            one.isAfloat = isHarbour;
        });
        yield return new WaitSeconds(GateSeconds * 0.8f);
        // whoever goes back meanwhile leaves it behind
        if (vehicle.IsDestroyed)
            yield break;
        Send(new TriggerAudio(start));
        reveal.Object.SetActive(true);
        var (began, way) = (World.Time.Now, 0f);
        for (var share = 0f; share < 1;)
        {
            share = Math.Min(1, (float)(World.Time.Now - began) / DriveSeconds);
            // the floor is level; only before the gate a boat glides down into the water
            var beyond = Ease.QuadInOut.At(MathF.Max(0, share * 2 - 1));
            place.LocalPosition = Vector3.Lerp(bay, outside, Ease.QuadInOut.At(share)) with { Y = outside.Y * beyond };
            place.LocalAngles = new(0, Maths.Lerp(NoseAngle, ShownAngle, beyond), 0);
            var gone = Vector3.Distance(bay, place.LocalPosition);
            life.Roll(gone - way);
            way = gone;
            yield return null;
            if (vehicle.IsDestroyed)
                yield break;
        }
        fanfare.Object.LocalPosition = place.LocalPosition + new Vector3(0, 0.6f, -0.4f);
        fanfare.Play();
        yield return new WaitSeconds(0.7f);
    }

    /// <summary>The player has taken the vehicle: it leaves, and what can fly takes off.</summary>
    public async Task DriveOff(AssembledItemView vehicle)
    {
        var (began, from, way) = (World.Time.Now, place.LocalPosition, 0f);
        var heading = Vector3.Transform(Vector3.UnitX, place.LocalRotation) + new Vector3(0, kind == FrameType.AIRCRAFT ? Climb : 0, 0);
        for (var share = 0f; share < 1 && !vehicle.IsDestroyed;)
        {
            share = Math.Min(1, (float)(World.Time.Now - began) / LeaveSeconds);
            var gone = LeaveWay * share * share;
            place.LocalPosition = from + heading * gone;
            vehicle.Object.Get<VehicleLife>()?.Roll(gone - way);
            way = gone;
            await Wait.NextFrame();
        }
    }

    protected override void OnStep()
    {
        var time = (float)World.Time.Now;
        if (isWorking)
        {
            var flash = MathF.Sin(time * 23) * MathF.Sin(time * 7);
            torch.Strength = 1.9f + Flicker * 2 * flash;
            if (World.Time.Now > nextKnock)
            {
                nextKnock = World.Time.Now + (isManaged ? KnockSeconds / 2 : KnockSeconds);
                gate.TweenShake(0.16f, new(0.012f, 0.01f, 0.03f), 26);
            }
        }
        worker.Object.LocalPosition = bays.eye.Object.ActiveSelf ? bays.Aside : besideBay;
        // whoever works here breathes, is glad with the player, and lifts his cap when his time is up
        worker.State = reveal.Object.ActiveSelf || World.Time.Now < farewellUntil ? "happy" : isManaged ? "act_work" : "neutral";
        worker.Object.LocalScale = new(WorkerSize, WorkerSize * (1 + 0.008f * MathF.Sin(time * 2.1f)), WorkerSize);
        if (reveal.Object.ActiveSelf)
        {
            // narrow screens have the panel over a larger share of the picture
            var (screen, angle) = (World.Ui.ScreenSize, RevealAngle + RevealSwing * MathF.Sin(time * 0.4f));
            var distance = RevealDistance * MathF.Max(1, 1.7f * screen.Y / screen.X);
            reveal.Offset = new Vector3(MathF.Sin(angle), 0.24f, MathF.Cos(angle)) * distance;
        }
    }

    protected override void OnDisabled() => IsWorking = IsGolden = false;
}
