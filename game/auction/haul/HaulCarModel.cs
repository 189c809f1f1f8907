namespace Vantor;

/// <summary>A haul car that drives in backwards, takes a box for each item, sinks under its load and drives off.</summary>
public class HaulCarModel : Component
{
    public const string Enter = "enter", AddBox = "add", RemoveBox = "remove", Exit = "exit", Refuse = "full", Stand = "stand";

    const string Away = "away", Rest = "rest", AnyBox = "cardboard_box";
    const float AwayDistance = 19, EnterSeconds = 1.9f, ExitSeconds = 2.4f, FallSeconds = 0.36f, FallHeight = 2.7f, HopSeconds = 0.5f;
    const float TrailerSize = 1.5f, TrailerHook = 1.26f * TrailerSize;
    const float LoadedSink = 0.14f, LoadedTilt = 2.4f, LongestRow = 0.86f, LeastBox = 0.3f;

    /// <summary>A value that swings to and fro until it comes to rest at its target.</summary>
    struct Spring
    {
        const float Stiffness = 210;

        public float Value, Speed;

        public readonly bool IsAtRest(float rest) => MathF.Abs(Value - rest) + MathF.Abs(Speed) < 0.002f;

        public void Step(float rest, float damping, float delta)
        {
            Speed += ((rest - Value) * Stiffness - Speed * damping) * delta;
            Value += Speed * delta;
        }
    }

    static readonly ParticleStyle exhaustSmoke = new()
    {
        Model = "puff",
        Rate = 9,
        MaxCount = 14,
        Lifetime = 1,
        Speed = new(0.3f, 0.6f, 0),
        Spread = new(0.2f, 0.15f, 0.2f),
        Size = new(0.12f, 0.4f, 0.7f),
    };

    readonly List<SceneObject> load = [];
    readonly List<SceneObject> wheels = [];
    SceneObject body = null!, bed = null!;
    SceneObject? trailer;
    Vector3 room, restOfBody;
    Spring sink, tilt, roll;
    ParticleEffect exhaust = null!;
    Tween? drive;
    float distanceToStop, box;
    int columns = 1, rows = 1;

    /// <summary>The view that shows the car's model.</summary>
    public ModelView View { get; set; } = null!;

    /// <summary>The name of the model for the next box.</summary>
    public string NextBoxModel { get; set; } = AnyBox;

    /// <summary>The index of the next box to remove.</summary>
    public int NextRemovedBox { get; set; }

    /// <summary>The number of boxes that must have room on the car.</summary>
    public int Slots
    {
        get;
        set
        {
            field = value;
            ChooseBoxSize();
        }
    } = 24;

    /// <summary>True if a roof covers the car's bed. Boxes are then loaded from the side.</summary>
    bool HasRoof => View.Model.FindPoint("side") is not null;

    protected override void OnCreated()
    {
        // draws the shadow anew in each frame, because the car moves with each box
        View.MovesConstantly = true;
        body = View.GetPart("body")!;
        restOfBody = body.LocalPosition;
        for (var number = 1; View.GetPart(number == 1 ? "wheel" : $"wheel{number}") is { } wheel; number++)
            wheels.Add(wheel);
        bed = new SceneObject("bed", body);
        if (View.GetPoint("bed") is { } place && Matrix4x4.Decompose(place, out room, out _, out var position))
            bed.Position = position;
        ChooseBoxSize();
        exhaust = new SceneObject("exhaust", body) { LocalPosition = new(0.6f, 0.4f, View.Model.Bounds.Min.Z) }.Add<ParticleEffect>(static one =>
        {
            one.Style = exhaustSmoke;
            one.PlaysOnEnable = false;
        });
    }

    /// <summary>Hangs a trailer on the car, or removes it.</summary>
    /// <returns>The length that the trailer takes behind the car, in metres.</returns>
    public float ShowTrailer(bool isShown)
    {
        if (isShown && trailer is null)
        {
            // turned, because the model has its hook on the right
            trailer = new SceneObject("trailer", Object)
            {
                LocalPosition = new(0, 0, View.Model.Bounds.Min.Z - TrailerHook),
                LocalAngles = new(0, -90, 0),
                LocalScale = new(TrailerSize),
            };
            trailer.Add<ModelView>(static view => (view.ModelName, view.MovesConstantly) = ("car_trailer", true));
        }
        trailer?.SetActive(isShown);
        return isShown ? 1.6f * TrailerHook : 0;
    }

    /// <summary>Adds the animations to a car. Loading and unloading boxes doesn't interrupt its drive.</summary>
    public static void AddTo(SceneObject car)
    {
        var model = car.Add<HaulCarModel>(one => one.View = car.Get<ModelView>()!);
        car.Add<Animator>()
            .AddState(new(Away) { Entered = () => model.SetDistance(AwayDistance) })
            .AddState(new(Rest))
            .AddState(new(Enter) { Entered = model.DriveIn, Next = Rest })
            .AddState(new(Stand) { Entered = model.StandAtOnce, Next = Rest })
            .AddState(new(AddBox) { Entered = model.AddNextBox, Next = Rest })
            .AddState(new(RemoveBox) { Entered = model.RemoveNextBox, Next = Rest })
            .AddState(new(Refuse) { Entered = model.RejectBox, Next = Rest })
            .AddState(new(Exit) { Entered = model.DriveOff, Next = Rest });
    }

    // --- driving

    void DriveIn()
    {
        SetDistance(AwayDistance);
        Drive(0, EnterSeconds, Ease.QuadOut).OnEnd = () =>
        {
            tilt.Speed -= 16;
            exhaust.Stop();
        };
    }

    void DriveOff()
    {
        tilt.Speed -= 34;
        Drive(AwayDistance, ExitSeconds, Ease.QuadIn).OnEnd = exhaust.Stop;
    }

    void StandAtOnce()
    {
        drive?.Kill();
        exhaust.Stop();
        SetDistance(0);
    }

    Tween Drive(float to, float seconds, Ease ease)
    {
        drive?.Kill();
        exhaust.Play();
        return drive = this.TweenValue(() => distanceToStop, to, SetDistance, seconds, ease);
    }

    void SetDistance(float distance)
    {
        foreach (var wheel in wheels)
            wheel.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitX, (distance - distanceToStop) / wheel.LocalPosition.Y);
        distanceToStop = distance;
        Object.LocalPosition = new(0, 0, distance);
    }

    // --- loading

    /// <summary>Finds the largest size of boxes at which all of them fit in three layers.</summary>
    void ChooseBoxSize()
    {
        if (room == default)
            return;
        for (box = LongestRow; box > LeastBox; box -= 0.02f)
        {
            columns = Math.Max(1, (int)(room.X / box));
            rows = Math.Max(1, (int)(room.Z / (box * 0.8f)));
            if (columns * rows * 3 >= Slots)
                return;
        }
    }

    /// <summary>Returns the position of a box. The car is loaded from the cab and the far side on, so that no box hides a later one.</summary>
    Vector3 GetBoxPosition(int number)
    {
        var (layer, place) = Math.DivRem(number, columns * rows);
        var (row, column) = Math.DivRem(place, columns);
        return new((column - (columns - 1) / 2f) * room.X / columns, layer * box * 0.69f, ((rows - 1) / 2f - row) * room.Z / rows);
    }

    void AddNextBox() => load.Add(DropBox(GetBoxPosition(load.Count), () =>
    {
        sink.Speed -= 1.3f;
        roll.Speed += World.Random.Next(-14, 15);
    }));

    /// <summary>Drops a box on the full car. The car rocks, and the box falls off again.</summary>
    void RejectBox()
    {
        roll.Speed += 70;
        sink.Speed -= 0.9f;
        var place = GetBoxPosition(load.Count);
        SceneObject one = null!;
        one = DropBox(place, () =>
        {
            roll.Speed -= 40;
            one.TweenRotation(Quaternion.CreateFromAxisAngle(Vector3.UnitX, 3), HopSeconds);
            one.TweenValue(static () => 0f, 1, share =>
            {
                one.LocalPosition = place + new Vector3(2.6f * share, 2.2f * share - 4.4f * share * share, 0);
                one.LocalScale = new(box * MathF.Min(1, 3 * (1 - share)));
            }, HopSeconds, Ease.Linear).OnEnd = one.Destroy;
        });
    }

    SceneObject DropBox(Vector3 place, Action landed)
    {
        var from = HasRoof ? place + new Vector3(2.6f, 0.5f, 0) : place + new Vector3(0, FallHeight, 0);
        var made = new SceneObject("box", bed) { LocalPosition = from, LocalAngles = new(0, 90 + World.Random.Next(-6, 7), 0), LocalScale = new(box * 0.98f) };
        made.Add<ModelView>(view => (view.ModelName, view.MovesConstantly) = (ModelLibrary.Content.Exists(NextBoxModel) ? NextBoxModel : AnyBox, true));
        made.TweenLocalPosition(place, FallSeconds, Ease.QuadIn).OnEnd = landed;
        return made;
    }

    void RemoveNextBox()
    {
        if (NextRemovedBox >= load.Count)
            return;
        var gone = load[NextRemovedBox];
        load.RemoveAt(NextRemovedBox);
        World.Tweens.Kill(gone);
        gone.TweenLocalPosition(gone.LocalPosition + new Vector3(0.6f, 0.9f, 0), 0.22f);
        gone.TweenScale(Vector3.Zero, 0.22f, Ease.BackIn).OnEnd = gone.Destroy;
        sink.Speed += 0.8f;
        // moves the other boxes together
        for (var number = NextRemovedBox; number < load.Count; number++)
        {
            World.Tweens.Kill(load[number]);
            load[number].TweenLocalPosition(GetBoxPosition(number), 0.25f);
        }
    }

    protected override void OnStep()
    {
        var share = load.Count / MathF.Max(1, Slots);
        var (low, steep) = (-LoadedSink * share, -LoadedTilt * share);
        if (sink.IsAtRest(low) && tilt.IsAtRest(steep) && roll.IsAtRest(0))
            return;
        sink.Step(low, 9, World.Time.Delta);
        tilt.Step(steep, 8, World.Time.Delta);
        roll.Step(0, 5.4f, World.Time.Delta);
        body.LocalPosition = restOfBody + new Vector3(0, sink.Value, 0);
        body.LocalAngles = new(tilt.Value, 0, roll.Value);
    }
}
