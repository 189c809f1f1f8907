namespace Vantor.Assemble;

/// <summary>A hall: a bay with a gate before it. What is built in secret is betrayed by light and noise under the gate.</summary>
public sealed partial class HallRoom : Component
{
    const float GateHeight = 3.95f, GateSeconds = 1.1f, DriveSeconds = 3.2f, Flicker = 0.35f, RotorHeight = 0.8f;

    // in the bay it shows its side, outside its nose
    static readonly Vector3 bay = new(0, 0, -2.7f), outside = new(-1.5f, 0, 1.4f);
    const float SideAngle = -18, NoseAngle = -90, ShownAngle = -38, Length = 4.6f, Height = 3.3f;

    readonly PlayAudioData gateSound = new() { audioClip = AudioList.ASSEMBLY_REVEAL_OPEN_GATE }, noise = new() { audioClip = AudioList.WORKSHOP_HAMMERING, audioType = AudioType.AMBIENCE };
    SceneObject gate = null!, glow = null!;
    Lamp lamp = null!;
    bool isWorking;

    public VirtualCamera eye { get; private set; } = null!;

    /// <summary>Where the vehicle stands.</summary>
    public SceneObject place { get; private set; } = null!;

    public FrameType kind { get; private set; }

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
            Send(new TriggerAudio(noise, mustStop: !value));
        }
    }

    public void SetGate(bool isOpen, bool atOnce = false)
    {
        if (IsOpen == isOpen)
            return;
        IsOpen = isOpen;
        World.Tweens.Kill(gate);
        var goal = new Vector3(0, isOpen ? GateHeight : 0, gate.LocalPosition.Z);
        if (atOnce)
            gate.LocalPosition = goal;
        else
            gate.TweenLocalPosition(goal, GateSeconds, isOpen ? Ease.QuadInOut : Ease.QuadIn);
    }

    public void PlaySound() => Send(new TriggerAudio(gateSound));

    /// <summary>Brings a vehicle to the size that fits through the gate, and back into the bay.</summary>
    public void PutInBay(AssembledItemView vehicle)
    {
        var sides = vehicle.body!.Model.Bounds.Size;
        place.LocalScale = new(MathF.Min(Length / MathF.Max(sides.X, sides.Z), Height / sides.Y));
        (place.LocalPosition, place.LocalAngles) = (bay, new(0, SideAngle, 0));
    }

    /// <summary>The finished vehicle comes out by itself: wheels roll, propellers turn.</summary>
    public IEnumerator DriveOut(AssembledItemView vehicle)
    {
        place.LocalAngles = new(0, NoseAngle, 0);
        var (began, way) = (World.Time.Now, 0f);
        for (var share = 0f; share < 1; share = Math.Min(1, (float)(World.Time.Now - began) / DriveSeconds))
        {
            var at = Ease.QuadInOut.At(share);
            place.LocalPosition = Vector3.Lerp(bay, outside, at);
            place.LocalAngles = new(0, Maths.Lerp(NoseAngle, ShownAngle, Ease.QuadIn.At(share)), 0);
            Turn(vehicle, Vector3.Distance(bay, place.LocalPosition) - way);
            way = Vector3.Distance(bay, place.LocalPosition);
            yield return null;
        }
    }

    static void Turn(AssembledItemView vehicle, float metres)
    {
        foreach (var part in vehicle.parts)
            if (part.IsEquivalentPart("car_wheel"))
                Spin(part, Vector3.UnitZ, -metres * 1.8f);
            else if (part.IsEquivalentPart("wooden_propeller"))
                // a rotor lies on top
                Spin(part, part.partPivot.LocalPosition.Y > RotorHeight ? Vector3.UnitY : Vector3.UnitZ, metres * 9);

        static void Spin(AssembledPartView part, Vector3 axis, float angle) => part.partVisual.LocalRotation *= Quaternion.CreateFromAxisAngle(axis, angle);
    }

    protected override void OnStep()
    {
        if (isWorking)
            lamp.Strength = 1.1f + Flicker * MathF.Sin((float)World.Time.Now * 23) * MathF.Sin((float)World.Time.Now * 7);
    }

    protected override void OnDisabled() => IsWorking = false;
}
