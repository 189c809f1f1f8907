using static Vantor.RuntimeData.AssembleSlot;

namespace Vantor.Assemble;

/// <summary>
/// The bays of a hall with several slots, side by side behind its open gate. A cloth covers vehicles that are being assembled or wait to be revealed.
/// </summary>
public sealed class HallBays : Component
{
    /// <summary>The greatest distance of the camera, the distance for each metre between two bays, and the greatest distance for a single bay.</summary>
    const float Farthest = 11.8f, PerSpacing = 5.3f, ForOne = 9.5f;

    /// <summary>
    /// The angle at which the camera looks down, in radians, and how far the bays are below the centre of the picture, as a share of half its height.
    /// </summary>
    const float Tilt = 10 * MathF.PI / 180, Below = 0.1f;

    const float Width = 6.7f, Widest = 2.5f, Narrowest = 1.3f, Filled = 0.96f, Tallest = 1.6f, Depth = -2.3f;

    public static readonly Vector3 Look = new(0, -MathF.Sin(Tilt), -MathF.Cos(Tilt));

    /// <summary>The angles of a vehicle in a wide bay and in a narrow one, where it shows more of its front.</summary>
    const float SideAngle = -26, NoseAngle = -62;

    static readonly ParticleStyle sparks = ParticleStyle.Sparkles with
    {
        Burst = 0, Rate = 9, Most = 14, Life = 0.6f, Area = new(1.2f, 0.1f, 0.2f), Speed = new(0, 1.2f, 1), Spread = new(0.8f, 0.6f, 0.4f), Gravity = 5, Size = new(0.3f, 0.24f, 0),
    };

    readonly List<SceneObject> bays = [];
    readonly List<(SceneObject Cloth, bool IsFinished)> cloths = [];

    /// <summary>The camera that looks in through the gate.</summary>
    public VirtualCamera eye { get; private set; } = null!;

    /// <summary>The position at which the worker doesn't hide any vehicle.</summary>
    public Vector3 Aside { get; private set; }

    /// <summary>The distance from one bay to the next, in metres.</summary>
    public float Spacing { get; private set; } = Widest;

    public static HallBays Build(SceneObject home, VirtualCamera eye) => new SceneObject("bays", home).Add<HallBays>(one => one.eye = eye);

    public void Show(List<AssembleSlot> slots)
    {
        Clear();
        eye.Object.SetActive(true);
        Spacing = Math.Clamp(Width / slots.Count, Narrowest, Widest);
        Object.LocalPosition = new((1 - slots.Count) * Spacing / 2, 0, Depth);
        Aside = slots.Count < 3 ? new(-3, 0, -1.7f) : new(slots.Count % 2 == 0 ? 0 : -Spacing / 2, 0, -4.9f);
        PlaceEye(slots.Count == 1 ? ForOne : Farthest);
        foreach (var slot in slots)
        {
            var bay = new SceneObject($"bay {slot.slotNumber}", Object) { LocalPosition = new(bays.Count * Spacing, 0, 0) };
            bays.Add(bay);
            new SceneObject("floor", bay) { LocalScale = new(Spacing, 1, 1) }.Add<ModelView>(static view => view.ModelName = "hall_bay");
            if (AssembleBuildingMenu.IsHidden(slot))
                Cover(bay, AssembleBuildingMenu.StatusOf(slot) == AssembleStatus.WAITING_TO_REVEAL);
            else if (slot.frame is { } frame)
                Park(slot, frame, bay).Forget();
            else
                new SceneObject("free", bay) { LocalScale = new(Spacing / Widest) }.Add<ModelView>(static view => view.ModelName = "hall_place");
        }
    }

    /// <summary>Places the camera so that the bays are at the same height of the picture from any distance.</summary>
    void PlaceEye(float farthest)
    {
        var (distance, up) = (MathF.Min(farthest, Spacing * PerSpacing), Below * MathF.Tan(eye.FieldOfView * MathF.PI / 360));
        eye.Object.LocalPosition = new Vector3(0, 0, Depth) + distance * (up * new Vector3(0, -Look.Z, Look.Y) - Look);
    }

    /// <summary>Hides the bays after the player has selected one of them.</summary>
    /// <param name="isGateFalling">True keeps the bays visible until the gate is closed.</param>
    public void Leave(bool isGateFalling)
    {
        eye.Object.SetActive(false);
        CallLater(isGateFalling ? HallRoom.GateSeconds : 0, () =>
        {
            if (!eye.Object.ActiveSelf)
                Clear();
        });
    }

    void Clear()
    {
        bays.ForEach(static bay => bay.Destroy());
        bays.Clear();
        cloths.Clear();
    }

    void Cover(SceneObject bay, bool isFinished)
    {
        var cloth = new SceneObject("cloth", bay) { LocalScale = new(Spacing * Filled) };
        cloth.Add<ModelView>(view => (view.ModelName, view.State) = ("sheeted_vehicle", isFinished ? "finished" : ""));
        cloths.Add((cloth, isFinished));
        if (!isFinished)
            new SceneObject("sparks", bay) { LocalPosition = new(0, 0.1f, 0.4f) }.Add<Particles>(static one => one.Style = sparks);
    }

    async Task Park(AssembleSlot slot, RuntimeItemData frame, SceneObject bay)
    {
        var plan = frame.Kind.assemblyItemData!;
        if (await Vehicles.Load(bay, plan, plan.newItemId) is not { } vehicle)
            return;
        vehicle.SetItemData(frame, hidden: false);
        vehicle.SetMaterial(ItemState.BROKEN, hideItem: false, onlyShadow: false);
        slot.parts.ForEach(part => vehicle.SetEnabledParts(part.itemConfigId, part.amount));
        var (sides, angle) = (vehicle.body!.Model.Bounds.Size, Maths.Lerp(NoseAngle, SideAngle, (Spacing - Narrowest) / (Widest - Narrowest)));
        var (cos, sin) = (MathF.Cos(angle * MathF.PI / 180), MathF.Sin(-angle * MathF.PI / 180));
        vehicle.Object.LocalScale = new(MathF.Min(Spacing * Filled / (sides.X * cos + sides.Z * sin), Tallest / sides.Y));
        vehicle.Object.LocalAngles = new(0, angle, 0);
    }

    /// <summary>Moves the cloths: they tremble while a vehicle is assembled, and bounce once it is finished.</summary>
    protected override void OnStep()
    {
        var time = (float)(World.Time.Now % 1000);
        foreach (var (cloth, isFinished) in cloths)
            cloth.LocalPosition = new(0, isFinished ? 0.16f * MathF.Max(0, MathF.Sin(time * 7)) * MathF.Max(0, MathF.Sin(time * 1.4f)) : 0.012f * MathF.Abs(MathF.Sin(time * 17)), 0);
    }
}
