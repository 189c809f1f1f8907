namespace Vantor.Assemble;

/// <summary>Animates a vehicle that drives: its wheels, propellers and sails, and the movement of a boat on the water.</summary>
public sealed class VehicleAnimator : Component
{
    /// <summary>How fast a propeller turns before and during the flight, in radians per second.</summary>
    const float IdlePropellerSpeed = 36, FlightPropellerSpeed = 58;

    const float SecondsToFlightSpeed = 0.8f, SailSeconds = 1.6f, FurledSailScale = 0.14f, FloatingHeight = 0.02f, FloatingAngle = 2.2f;

    // a propeller that is mounted higher than this, in units of the vehicle's model, is a helicopter's rotor and turns horizontally
    const float MinRotorHeight = 0.8f;

    readonly List<MovingPart> movingParts = [];

    /// <summary>The discs into which the blades of fast propellers seem to blur.</summary>
    readonly List<ModelView> propellerDiscs = [];
    float propellerSpeed = IdlePropellerSpeed;
    double startTime;
    float secondsAfloat;

    public AssembledItemView vehicle = null!;

    /// <summary>True if the vehicle is a helicopter.</summary>
    public bool HasRotor { get; private set; }

    public bool HasSail { get; private set; }

    /// <summary>True as soon as the vehicle floats on water.</summary>
    public bool isAfloat;

    /// <summary>Finds the vehicle's wheels, propellers and sails.</summary>
    protected override void OnCreated()
    {
        startTime = World.Time.ScaledSeconds;
        foreach (var part in vehicle.parts)
        {
            var visual = part.partVisual;
            var height = part.partPivot.LocalPosition.Y;
            if (part.IsEquivalentPart("car_wheel"))
                // a wheel stands on the ground, so its height is its radius
                AddWheel(visual, radius: height);
            else if (part.IsEquivalentPart("wooden_propeller"))
                AddPropeller(visual, isRotor: height > MinRotorHeight);
            else if (part.IsEquivalentPart("striped_sail"))
                AddSail(visual);
        }

        AddSmallWheels(vehicle.bodyModel!);
        ShowFlightSpeed(fraction: 0);
    }

    /// <summary>Adds the small wheels of some vehicles, which can't be removed.</summary>
    void AddSmallWheels(ModelView body)
    {
        foreach (var part in body.Model.Parts)
            if (part.Name.StartsWith("tyre", StringComparison.Ordinal) && body.FindPart(part.Name) is { } wheel)
                AddWheel(wheel, radius: 0.08f);
    }

    void AddWheel(SceneObject wheel, float radius) => AddMovingPart(PartMotion.WheelRoll, wheel, Vector3.UnitZ, size: radius);

    /// <param name="isRotor">True for the rotor of a helicopter, which turns horizontally.</param>
    void AddPropeller(SceneObject propeller, bool isRotor)
    {
        HasRotor |= isRotor;
        AddMovingPart(PartMotion.PropellerTurn, propeller, isRotor ? Vector3.UnitY : Vector3.UnitZ, size: 1);

        propellerDiscs.Add(AddPropellerDisc(propeller, isRotor));
    }

    /// <summary>Adds the disc into which the blades of a propeller seem to blur.</summary>
    ModelView AddPropellerDisc(SceneObject propeller, bool isRotor)
    {
        // the blades reach from one corner of their bounds to the other, so the disc is as wide as this diagonal
        var body = vehicle.bodyModel!.Model;
        var size = body.GetPartMesh(body.FindPartIndex(propeller.Name), "").Bounds.Size;
        var diameter = new Vector2(size.X, isRotor ? size.Z : size.Y).Length();

        // the model of the disc is upright, and that of a rotor must lie flat
        var tiltDegrees = isRotor ? 90 : 0;
        var disc = new SceneObject("disc", propeller) { LocalScale = new(diameter), LocalEulerAngles = new(tiltDegrees, 0, 0) };
        return disc.Add<ModelView>(static view =>
        {
            view.ModelName = "propeller_disc";
            view.CastsShadow = false;
        });
    }

    /// <summary>Lets the propellers turn faster and faster. Their discs become clearer.</summary>
    public void StartFlight() => this.TweenValue(static () => 0, 1, ShowFlightSpeed, SecondsToFlightSpeed, Ease.Linear);

    /// <param name="fraction">0 for the speed before the flight, and 1 for the speed during it.</param>
    void ShowFlightSpeed(float fraction)
    {
        propellerSpeed = Maths.Lerp(IdlePropellerSpeed, FlightPropellerSpeed, fraction);

        const float idleDiscOpacity = 0.35f, flightDiscOpacity = 0.6f;
        foreach (var disc in propellerDiscs)
            disc.Transparency = 1 - Maths.Lerp(idleDiscOpacity, flightDiscOpacity, fraction);
    }

    void AddSail(SceneObject sail)
    {
        HasSail = true;
        AddMovingPart(PartMotion.SailUnfurl, sail, Vector3.UnitY, size: sail.LocalScale.X);
    }

    void AddMovingPart(PartMotion motion, SceneObject part, Vector3 axis, float size) =>
        movingParts.Add(new(motion, part, part.LocalRotation, axis, size));

    /// <summary>Turns the wheels by the distance that the vehicle has moved.</summary>
    public void RollWheels(float metres)
    {
        // the parent scales the vehicle, and the radius of its wheels
        var vehicleScale = vehicle.Object.Parent!.LocalScale.X;
        foreach (var wheel in movingParts)
        {
            if (wheel.Motion != PartMotion.WheelRoll)
                continue;

            // the wheels on the far side are mirrored, so they turn in the opposite direction
            var direction = MathF.Sign(Vector3.Dot(wheel.Part.Forward, vehicle.Object.Forward));
            var radius = wheel.Size * vehicleScale;
            var turnInRadians = -direction * metres / radius;
            wheel.Part.LocalRotation *= Quaternion.CreateFromAxisAngle(wheel.Axis, turnInRadians);
        }
    }

    protected override void OnStep()
    {
        var seconds = (float)(World.Time.ScaledSeconds - startTime);
        foreach (var moving in movingParts)
            if (moving.Motion == PartMotion.PropellerTurn)
                moving.Part.LocalRotation *= Quaternion.CreateFromAxisAngle(moving.Axis, propellerSpeed * World.Time.DeltaSeconds);
            else if (moving.Motion == PartMotion.SailUnfurl)
                UnfurlSail(moving, seconds);

        if (isAfloat)
            RockBoat();
    }

    /// <summary>Makes the sail wider until it is unfurled. It also swings a little in the wind.</summary>
    static void UnfurlSail(MovingPart sail, float seconds)
    {
        var unfurledFraction = Ease.BackOut.GetProgress(Math.Clamp(seconds / SailSeconds, 0, 1));
        sail.Part.LocalScale = sail.Part.LocalScale with { X = sail.Size * Maths.Lerp(FurledSailScale, 1, unfurledFraction) };

        var swingAngle = 0.1f * MathF.Sin(seconds * 1.1f);
        sail.Part.LocalRotation = sail.StartRotation * Quaternion.CreateFromAxisAngle(sail.Axis, swingAngle);
    }

    /// <summary>Moves the boat up and down, and tilts it forwards and sideways. In the first second, it also sinks from its blocks into the water.</summary>
    void RockBoat()
    {
        secondsAfloat += World.Time.DeltaSeconds;
        var heightAboveWater = AssembledItemView.BlockHeight * MathF.Max(0, 1 - secondsAfloat);

        // the three movements have different speeds, so that the boat rocks irregularly
        var waveHeight = FloatingHeight * MathF.Sin(secondsAfloat * 1.7f);
        var sidewaysAngle = FloatingAngle * MathF.Sin(secondsAfloat * 1.2f);
        var forwardsAngle = FloatingAngle * 0.6f * MathF.Sin(secondsAfloat * 0.9f);

        var boat = vehicle.bodyModel!.Object;
        boat.LocalPosition = new(0, heightAboveWater + waveHeight, 0);
        boat.LocalEulerAngles = new(sidewaysAngle, 0, forwardsAngle);
    }

    /// <param name="StartRotation">The rotation of the part before it moves.</param>
    /// <param name="Axis">The axis around which the part turns.</param>
    /// <param name="Size">The radius of a wheel, or the width of an unfurled sail.</param>
    readonly record struct MovingPart(PartMotion Motion, SceneObject Part, Quaternion StartRotation, Vector3 Axis, float Size);

    enum PartMotion
    {
        WheelRoll,
        PropellerTurn,
        SailUnfurl,
    }
}
