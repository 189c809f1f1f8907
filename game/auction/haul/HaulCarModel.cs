namespace Vantor;

/// <summary>A haul car that backs in, takes a box for each find, gives under its load and drives off with it.</summary>
public class HaulCarModel : Component
{
    public const string Enter = "enter", AddBox = "add", RemoveBox = "remove", Exit = "exit", Refuse = "full";

    const float Away = 17, EnterSeconds = 2, ExitSeconds = 2.6f, FallSeconds = 0.34f, FallHeight = 2.6f;
    const float Stiffness = 210, Damping = 9, LoadedSink = 0.16f, LongestRow = 0.86f, LeastBox = 0.3f;

    static readonly string[] boxes = ["box_toys", "box_technology", "box_artifacts", "box_home_and_furniture", "box_clothing_and_fashion", "box_sports_and_fitness"];

    readonly List<SceneObject> load = [];
    readonly List<SceneObject> wheels = [];
    SceneObject body = null!, bed = null!;
    Vector3 room, restOfBody;
    float sink, sinkSpeed, roll, rollSpeed, way, box;
    int columns = 1, rows = 1;

    /// <summary>What its address names.</summary>
    public ModelView View { get; set; } = null!;

    /// <summary>How many boxes it must have room for.</summary>
    public int Slots
    {
        get;
        set
        {
            field = value;
            Divide();
        }
    } = 24;

    protected override void OnCreated()
    {
        body = View.GetPart("body")!;
        restOfBody = body.LocalPosition;
        for (var number = 1; View.GetPart(number == 1 ? "wheel" : $"wheel{number}") is { } wheel; number++)
            wheels.Add(wheel);
        bed = new SceneObject("bed", body);
        if (View.GetPoint("bed") is { } place && Matrix4x4.Decompose(place, out room, out _, out var position))
            bed.Position = position;
        Divide();
    }

    /// <summary>Gives a car its movements.</summary>
    public static void AddTo(SceneObject car)
    {
        var model = car.Add<HaulCarModel>(one => one.View = car.Get<ModelView>()!);
        car.Add<Animator>()
            .Add(new("away") { Entered = () => model.Put(Away) })
            .Add(new(Enter, EnterSeconds) { Show = share => model.Put(Away * (1 - Ease.QuadOut.At(share))), Next = "stand" })
            .Add(new("stand") { Entered = () => model.Put(0) })
            .Add(new(AddBox) { Entered = model.Take, Next = "stand" })
            .Add(new(RemoveBox) { Entered = model.GiveBack, Next = "stand" })
            .Add(new(Refuse) { Entered = () => model.rollSpeed += 46, Next = "stand" })
            .Add(new(Exit, ExitSeconds) { Show = share => model.Put(Away * Ease.QuadIn.At(share)), Next = "away" });
    }

    /// <summary>Finds the largest boxes of which all fit in three layers.</summary>
    void Divide()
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

    Vector3 PlaceOf(int number)
    {
        var (layer, place) = Math.DivRem(number, columns * rows);
        var (row, column) = Math.DivRem(place, columns);
        return new((column - (columns - 1) / 2f) * room.X / columns, layer * box * 0.69f, (row - (rows - 1) / 2f) * room.Z / rows);
    }

    void Take()
    {
        var place = PlaceOf(load.Count);
        var made = new SceneObject("box", bed) { LocalPosition = place + new Vector3(0, FallHeight, 0), LocalAngles = new(0, 90 + World.Random.Next(-6, 7), 0), LocalScale = new(box * 0.98f) };
        made.Add<ModelView>(view => view.ModelName = boxes[World.Random.Next(boxes.Length)]);
        load.Add(made);
        made.TweenLocalPosition(place, FallSeconds, Ease.QuadIn).OnEnd = () => sinkSpeed -= 1.1f;
    }

    void GiveBack()
    {
        if (load.Count == 0)
            return;
        var last = load[^1];
        load.RemoveAt(load.Count - 1);
        World.Tweens.Kill(last);
        last.TweenScale(Vector3.Zero, 0.2f, Ease.BackIn).OnEnd = last.Destroy;
        sinkSpeed += 0.7f;
    }

    void Put(float distance)
    {
        var turn = (distance - way) / 0.42f * 180 / MathF.PI;
        way = distance;
        Object.LocalPosition = new(0, 0, distance);
        foreach (var wheel in wheels)
            wheel.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitX, turn * MathF.PI / 180);
    }

    protected override void OnStep()
    {
        var (target, delta) = (-LoadedSink * load.Count / MathF.Max(1, Slots), World.Time.Delta);
        if (MathF.Abs(sink - target) + MathF.Abs(sinkSpeed) + MathF.Abs(roll) + MathF.Abs(rollSpeed) < 0.002f)
            return;
        sinkSpeed += ((target - sink) * Stiffness - sinkSpeed * Damping) * delta;
        rollSpeed += (-roll * Stiffness - rollSpeed * Damping * 0.6f) * delta;
        sink += sinkSpeed * delta;
        roll += rollSpeed * delta;
        body.LocalPosition = restOfBody + new Vector3(0, sink, 0);
        body.LocalAngles = new(0, 0, roll);
    }
}
