namespace Vantor.Assemble;

partial class HallRoom
{
    const float GoldOnFloor = 0.8f, WorkerSize = 0.84f, RevealDistance = 9, RevealAngle = 0.06f, RevealSwing = 0.16f;

    static readonly Colour plainTorch = Colour.FromHex("FFC060"), goldenTorch = Colour.FromHex("FFC81E");

    static readonly Lighting evening = new()
    {
        SunDirection = Vector3.Normalize(new(-0.7f, 0.8f, 0.9f)),
        SunColour = Colour.FromHex("FFE0B0"),
        SunStrength = 1.12f,
        SkyColour = Colour.FromHex("CBD8F0"),
        GroundColour = Colour.FromHex("E6CBA6"),
        SkyStrength = 0.76f,
        Zenith = Colour.FromHex("7FB4E8"),
        Horizon = Colour.FromHex("FCE3BE"),
    };

    static readonly Lighting morning = new()
    {
        SunDirection = Vector3.Normalize(new(0.75f, 0.95f, 0.8f)),
        SunColour = Colour.FromHex("FFF8E8"),
        SunStrength = 1.16f,
        SkyColour = Colour.FromHex("CFE4FA"),
        GroundColour = Colour.FromHex("D3DCC8"),
        SkyStrength = 0.8f,
        Zenith = Colour.FromHex("58A8EC"),
        Horizon = Colour.FromHex("DDF1FC"),
    };

    static readonly Lighting sunset = new()
    {
        SunDirection = Vector3.Normalize(new(-0.85f, 0.5f, 0.8f)),
        SunColour = Colour.FromHex("FFC98C"),
        SunStrength = 1.2f,
        SkyColour = Colour.FromHex("D6CBEA"),
        GroundColour = Colour.FromHex("D9BFA6"),
        SkyStrength = 0.78f,
        Zenith = Colour.FromHex("7C9FD8"),
        Horizon = Colour.FromHex("FFCFA4"),
    };

    static readonly ParticleStyle sparksBelow = new()
    {
        Model = "spark",
        Rate = 16,
        MaxCount = 24,
        Lifetime = 0.7f,
        Area = new(5.6f, 0, 0.1f),
        Speed = new(0, 1.5f, 1.7f),
        Spread = new(0.9f, 0.7f, 0.7f),
        Gravity = 6,
        Size = new(0.42f, 0.34f, 0),
        TumbleSpeed = 360,
    };

    static readonly ParticleStyle sparksAbout = sparksBelow with { Rate = 44, MaxCount = 60, Speed = new(0, 2.9f, 2.1f), Spread = new(1.6f, 1.3f, 0.9f) };

    static readonly ParticleStyle dustBelow = new()
    {
        Model = "puff",
        Rate = 2.6f,
        MaxCount = 8,
        Lifetime = 2.4f,
        Area = new(6.4f, 0, 0.1f),
        Speed = new(0, 0.35f, 0.5f),
        Spread = new(0.3f, 0.1f, 0.1f),
        Size = new(0.2f, 0.5f, 0.8f),
    };

    static readonly ParticleStyle fanfareAbove = ParticleStyle.Confetti with
    {
        Area = new(3.6f, 0, 0.6f),
        Speed = new(0, 6.5f, 0),
        Spread = new(2.4f, 2, 1.4f),
        Size = new(0.6f, 0.6f, 0.3f),
    };

    public static Lighting GetLight(FrameType frameType) => frameType switch { FrameType.AIRCRAFT => morning, FrameType.WATERCRAFT => sunset, _ => evening };

    public static HallRoom Build(SceneObject parent, FrameType frameType)
    {
        var name = frameType switch { FrameType.AIRCRAFT => "hangar", FrameType.WATERCRAFT => "boatyard", _ => "garage" };
        Model(parent, $"{name}_hall");
        return parent.Add<HallRoom>(hall =>
        {
            hall.frameType = frameType;
            hall.start = new() { audioClip = frameType switch
            {
                FrameType.AIRCRAFT => AudioList.ASSEMBLY_PROPELLER,
                FrameType.WATERCRAFT => AudioList.ASSEMBLY_LAUNCH,
                _ => AudioList.ASSEMBLY_MOTOR
            } };
            hall.outside = hall.isHarbour ? new(-0.4f, -0.54f, 3.4f) : new(-0.4f, 0, 2.2f);
            hall.frontCamera = parent.AddCamera(new(0, 3, 13.6f), new(0, 2.4f, -1), 34);
            hall.closeCamera = Hidden(parent.AddCamera(new(1.1f, 2.5f, 6), new(0, 1, -3), 34));
            hall.bays = HallBays.Build(parent, Hidden(parent.AddCamera(Vector3.Zero, HallBays.CameraDirection, 34)));
            hall.gate = new SceneObject("gate", parent);
            hall.BuildLeaves($"{name}_gate");
            hall.glow = new SceneObject("glow", parent) { LocalPosition = new(0, 0, -0.1f), ActiveSelf = false };
            Model(hall.glow, "hall_glow");
            hall.gold = new SceneObject("gold", parent) { LocalPosition = new(0, 0, -0.1f), ActiveSelf = false };
            Model(hall.gold, "hall_gold");
            new SceneObject("floor", hall.gold).Add<ModelView>(static view =>
                (view.ModelName, view.WalkedDistance, view.CastsShadow) = ("hall_gold_floor", GoldOnFloor, false));
            Light(hall.gold, new(0, 0.6f, 2.1f), "FFA800", 2.6f, 5);
            hall.vehicleParent = new SceneObject("vehicle", parent);
            hall.worker = new SceneObject("worker", parent) { LocalPosition = besideBay, LocalAngles = new(0, 24, 0) }
                .Add<ModelView>(static view => view.ModelName = "hall_manager");
            hall.revealCamera = Hidden(parent.AddCamera(Vector3.Zero, Vector3.UnitZ, 34));
            hall.revealCamera.Follow = hall.vehicleParent;
            hall.revealCamera.ScreenPosition = new(0.34f, 0.25f);
            Light(parent, new(0, 3.9f, -2.4f), "FFD9A0", 1.1f, 8);
            hall.workLight = Light(parent, new(0, 0.35f, 1.1f), "FFC060", 1.5f, 5);
            hall.workLight.Object.ActiveSelf = false;
            hall.moreSparks = Effect(parent, new(0, 0.06f, 0), sparksAbout);
            hall.signs = [Effect(parent, new(0, 0.06f, 0), sparksBelow), Effect(parent, new(0, 0.1f, 0), dustBelow)];
            hall.fanfare = Effect(parent, Vector3.Zero, fanfareAbove);
            hall.SetOpenness(1);
        });
    }

    void BuildLeaves(string modelName)
    {
        switch (frameType)
        {
            case FrameType.AIRCRAFT:
                // on each side of the gate, the inner leaf slides behind the outer one
                foreach (var side in (int[])[-1, 1])
                {
                    Add(new(side * 0.875f, 0, -0.62f), 0, new(side * 3.5f, 0, 0), 0);
                    Add(new(side * 2.625f, 0, -0.76f), 0, new(side * 1.75f, 0, 0), 0);
                }
                break;
            case FrameType.WATERCRAFT:
                Add(new(-3.46f, 0, 0.24f), 0, Vector3.Zero, -112);
                Add(new(3.46f, 0, 0.24f), 180, Vector3.Zero, 112);
                break;
            default:
                Add(new(0, 0, -0.62f), 0, new(0, 3.95f, 0), 0);
                break;
        }

        void Add(Vector3 position, float angle, Vector3 movement, float rotation)
        {
            var leaf = new SceneObject("leaf", gate);
            Model(leaf, modelName);
            leaves.Add(new(leaf, position, angle, movement, rotation));
        }
    }

    static VirtualCamera Hidden(VirtualCamera camera)
    {
        camera.Priority = 5;
        camera.BlendTime = 0.8f;
        camera.Object.ActiveSelf = false;
        return camera;
    }

    static Lamp Light(SceneObject parent, Vector3 position, string colour, float strength, float reach) =>
        new SceneObject("lamp", parent) { LocalPosition = position }.Add<Lamp>(lamp =>
        {
            lamp.Colour = Colour.FromHex(colour);
            lamp.Strength = strength;
            lamp.Reach = reach;
        });

    static ParticleEffect Effect(SceneObject parent, Vector3 position, ParticleStyle style) =>
        new SceneObject("effect", parent) { LocalPosition = position }.Add<ParticleEffect>(effect =>
        {
            effect.Style = style;
            effect.PlaysOnEnable = false;
        });

    static void Model(SceneObject parent, string name) => parent.Add<ModelView>(view => view.ModelName = name);
}
