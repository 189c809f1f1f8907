namespace Vantor.Assemble;

partial class VehicleHallRoom
{
    /// <summary>The height of the water in front of a boatyard, relative to the floor of the hall, in metres.</summary>
    const float WaterHeight = -0.32f;

    const float GoldFloorTransparency = 0.8f, WorkerScale = 0.84f, RevealDistance = 9, RevealAngle = 0.06f, RevealSwing = 0.16f;

    /// <summary>The vertical field of view of all cameras in the hall, in degrees.</summary>
    const float FieldOfView = 34;

    static readonly Colour workLightColour = Colour.FromHex("FFC060"), goldenLightColour = Colour.FromHex("FFC81E");

    static readonly Lighting garageLighting = new()
    {
        SunDirection = Vector3.Normalize(new(-0.7f, 0.8f, 0.9f)),
        SunColour = Colour.FromHex("FFE0B0"),
        SunStrength = 1.12f,
        SkyColour = Colour.FromHex("CBD8F0"),
        GroundColour = Colour.FromHex("E6CBA6"),
        SkyStrength = 0.76f,
        ZenithColour = Colour.FromHex("7FB4E8"),
        HorizonColour = Colour.FromHex("FCE3BE"),
    };

    static readonly Lighting hangarLighting = new()
    {
        SunDirection = Vector3.Normalize(new(0.75f, 0.95f, 0.8f)),
        SunColour = Colour.FromHex("FFF8E8"),
        SunStrength = 1.16f,
        SkyColour = Colour.FromHex("CFE4FA"),
        GroundColour = Colour.FromHex("D3DCC8"),
        SkyStrength = 0.8f,
        ZenithColour = Colour.FromHex("58A8EC"),
        HorizonColour = Colour.FromHex("DDF1FC"),
    };

    static readonly Lighting boatyardLighting = new()
    {
        SunDirection = Vector3.Normalize(new(-0.85f, 0.5f, 0.8f)),
        SunColour = Colour.FromHex("FFC98C"),
        SunStrength = 1.2f,
        SkyColour = Colour.FromHex("D6CBEA"),
        GroundColour = Colour.FromHex("D9BFA6"),
        SkyStrength = 0.78f,
        ZenithColour = Colour.FromHex("7C9FD8"),
        HorizonColour = Colour.FromHex("FFCFA4"),
    };

    static readonly ParticleStyle gateSparksStyle = new()
    {
        ModelName = "spark",
        ParticlesPerSecond = 16,
        MaxParticleCount = 24,
        LifetimeSeconds = 0.7f,
        StartArea = new(5.6f, 0, 0.1f),
        Speed = new(0, 1.5f, 1.7f),
        SpeedSpread = new(0.9f, 0.7f, 0.7f),
        Gravity = 6,
        SizeOverTime = new(0.42f, 0.34f, 0),
        MaxTumbleDegreesPerSecond = 360,
    };

    static readonly ParticleStyle managerSparksStyle =
        gateSparksStyle with { ParticlesPerSecond = 44, MaxParticleCount = 60, Speed = new(0, 2.9f, 2.1f), SpeedSpread = new(1.6f, 1.3f, 0.9f) };

    static readonly ParticleStyle gateDustStyle = new()
    {
        ModelName = "puff",
        ParticlesPerSecond = 2.6f,
        MaxParticleCount = 8,
        LifetimeSeconds = 2.4f,
        StartArea = new(6.4f, 0, 0.1f),
        Speed = new(0, 0.35f, 0.5f),
        SpeedSpread = new(0.3f, 0.1f, 0.1f),
        SizeOverTime = new(0.2f, 0.5f, 0.8f),
    };

    static readonly ParticleStyle confettiStyle = ParticleStyle.Confetti with
    {
        StartArea = new(3.6f, 0, 0.6f),
        Speed = new(0, 6.5f, 0),
        SpeedSpread = new(2.4f, 2, 1.4f),
        SizeOverTime = new(0.6f, 0.6f, 0.3f),
    };

    /// <summary>The drops that fly up when a boat gets into the water.</summary>
    static readonly ParticleStyle splashStyle = new()
    {
        ModelName = "drop",
        ParticlesAtStart = 110,
        MaxParticleCount = 110,
        LifetimeSeconds = 0.9f,
        StartArea = new(2.2f, 0, 2.2f),
        Speed = new(0, 3.2f, 0),
        SpeedSpread = new(2.2f, 1.4f, 2.2f),
        Gravity = 8,
        SizeOverTime = new(0.15f, 0.12f, 0.04f),
    };

    /// <summary>The foam that a moving boat leaves on the water.</summary>
    static readonly ParticleStyle wakeStyle = new()
    {
        ModelName = "wake_foam",
        ParticlesPerSecond = 20,
        MaxParticleCount = 54,
        LifetimeSeconds = 2.6f,
        StartArea = new(0.4f, 0, 0.4f),
        Speed = Vector3.Zero,
        SpeedSpread = new(0.15f, 0, 0.15f),
        SizeOverTime = new(0.4f, 0.9f, 1.3f),
    };

    public static Lighting GetLighting(FrameType vehicleType) =>
        vehicleType switch { FrameType.AIRCRAFT => hangarLighting, FrameType.WATERCRAFT => boatyardLighting, _ => garageLighting };

    public static VehicleHallRoom Build(SceneObject parent, FrameType vehicleType)
    {
        var name = vehicleType switch
        {
            FrameType.AIRCRAFT => "hangar",
            FrameType.WATERCRAFT => "boatyard",
            _ => "garage",
        };
        SetModel(parent, $"{name}_hall");
        return parent.Add<VehicleHallRoom>(hall =>
        {
            hall.vehicleType = vehicleType;
            hall.engineSound = new() { audioClip = GetEngineSound(vehicleType) };

            // where a finished vehicle stops in front of the hall: its distance from the gate, its height, and its angle in degrees
            (hall.stopZ, hall.stopY, hall.outsideAngle) = vehicleType switch
            {
                // in the water, and turned so far that the player sees the sails
                FrameType.WATERCRAFT => (7.3f, -0.54f, -28),
                FrameType.AIRCRAFT => (3.4f, 0, -48),
                _ => (2.6f, 0, -52),
            };

            hall.BuildCameras();
            hall.BuildGate($"{name}_gate");
            hall.vehicleParent = new SceneObject("vehicle", parent);
            hall.BuildTurntable();
            hall.BuildWorker();
            hall.BuildRevealCamera();
            hall.BuildLampsAndEffects();
            hall.SetGateOpenness(openness: 1);
        });
    }

    /// <summary>Builds the cameras for the front of the hall, for a vehicle in its bay, and for the row of all bays.</summary>
    void BuildCameras()
    {
        frontCamera = Object.AddCamera(position: new(0, 3, 13.6f), target: new(0, 2.4f, -1), FieldOfView);
        closeCamera = AddInactiveCamera(position: new(1.1f, 2.5f, 6), target: new(0, 1, -3));
        closeCamera.MinAspectRatio = VehicleFactory.MinAspectRatioForVehicle;

        // VehicleHallBays moves this camera when it knows the number of bays. With this ratio, an upright window also shows two bays
        var bayCamera = AddInactiveCamera(position: Vector3.Zero, target: VehicleHallBays.CameraDirection);
        bayCamera.MinAspectRatio = 0.8f;

        // shows the work in a single bay, and takes precedence over the camera for all bays
        var workCamera = AddInactiveCamera(position: Vector3.Zero, target: VehicleHallBays.CameraDirection);
        workCamera.Priority++;
        workCamera.MinAspectRatio = VehicleFactory.MinAspectRatioForVehicle;
        bays = VehicleHallBays.Build(this, bayCamera, workCamera);
    }

    static SoundName GetEngineSound(FrameType vehicleType) => vehicleType switch
    {
        FrameType.AIRCRAFT => AudioList.ASSEMBLY_PROPELLER,
        FrameType.WATERCRAFT => AudioList.ASSEMBLY_LAUNCH,
        _ => AudioList.ASSEMBLY_MOTOR,
    };

    /// <summary>Builds the gate, and the two kinds of light that shine through it while it is closed.</summary>
    void BuildGate(string modelName)
    {
        gate = new SceneObject("gate", Object);
        BuildGateLeaves(modelName);

        // the usual light, which shines while a vehicle is being assembled
        gateGlow = new SceneObject("glow", Object) { LocalPosition = new(0, 0, -0.1f), IsActiveSelf = false };
        SetModel(gateGlow, "hall_glow");

        // the golden light, with a lamp and a reflection on the floor
        goldenGlow = new SceneObject("gold", Object) { LocalPosition = new(0, 0, -0.1f), IsActiveSelf = false };
        SetModel(goldenGlow, "hall_gold");
        var reflection = new SceneObject("floor", goldenGlow);
        reflection.Add<ModelView>(static view =>
        {
            view.ModelName = "hall_gold_floor";
            view.Transparency = GoldFloorTransparency;
            view.CastsShadow = false;
        });
        goldenLight = AddLamp(goldenGlow, new(0, 0.6f, 2.1f), "FFA800", GoldenLightBrightness, reach: 5);
    }

    /// <summary>Builds the plate in the floor on which a single vehicle turns to show its other side.</summary>
    void BuildTurntable()
    {
        turntable = new SceneObject("turntable", Object) { LocalPosition = bayPosition, LocalEulerAngles = new(0, SideAngle, 0), IsActiveSelf = false };
        SetModel(turntable, "hall_turntable");
    }

    void BuildWorker()
    {
        var workerObject = new SceneObject("worker", Object) { IsActiveSelf = false };
        worker = workerObject.Add<ModelView>(static view => view.ModelName = "hall_manager");
        workerPose = new(worker);
        workerArm = worker.FindPart("arm")!;
    }

    /// <summary>Builds the camera that follows a finished vehicle out of the hall.
    /// The vehicle appears at the left, because a panel covers the right side.</summary>
    void BuildRevealCamera()
    {
        revealCamera = AddInactiveCamera(position: Vector3.Zero, target: Vector3.UnitZ);
        revealCamera.FollowedObject = vehicleParent;
        revealCamera.LeaveSeconds = 0.9f;
        revealCamera.TargetScreenPosition = new(0.34f, 0.25f);
    }

    void BuildLampsAndEffects()
    {
        // the lamp below the ceiling
        AddLamp(Object, new(0, 3.9f, -2.4f), "FFD9A0", strength: 1.1f, reach: 8);

        // the light in front of the closed gate while a vehicle is being assembled behind it
        workLight = AddLamp(Object, lightAtGate, "FFC060", strength: 1.5f, reach: 5);
        workLight.Object.IsActiveSelf = false;

        // sparks and dust come out below the gate, and more sparks if the hall has a manager
        var belowGate = new Vector3(0, 0.06f, 0);
        managerSparks = AddEffect(Object, belowGate, managerSparksStyle);
        workEffects = [AddEffect(Object, belowGate, gateSparksStyle), AddEffect(Object, new(0, 0.1f, 0), gateDustStyle)];

        // these three are moved to the finished vehicle before they start
        confetti = AddEffect(Object, Vector3.Zero, confettiStyle);
        splash = AddEffect(Object, Vector3.Zero, splashStyle);
        wake = AddEffect(Object, Vector3.Zero, wakeStyle);
    }

    /// <summary>Builds the leaves of the gate. Those of a hangar slide to both sides, those of a boatyard turn, and a garage has one that rises.</summary>
    void BuildGateLeaves(string modelName)
    {
        switch (vehicleType)
        {
            case FrameType.AIRCRAFT:
                // on each side of the gate, the inner leaf slides in front of the outer one, as seen from outside
                foreach (var side in (int[])[-1, 1])
                {
                    AddSlidingLeaf(new(side * 0.875f, 0, -0.62f), openingMovement: new(side * 3.5f, 0, 0));
                    AddSlidingLeaf(new(side * 2.625f, 0, -0.76f), openingMovement: new(side * 1.75f, 0, 0));
                }
                break;
            case FrameType.WATERCRAFT:
                AddTurningLeaf(new(-3.46f, 0, 0.24f), closedAngle: 0, openingRotation: -90);
                AddTurningLeaf(new(3.46f, 0, 0.24f), closedAngle: 180, openingRotation: 90);
                break;
            default:
                AddSlidingLeaf(new(0, 0, -0.62f), openingMovement: new(0, 3.95f, 0));
                break;
        }

        void AddSlidingLeaf(Vector3 closedPosition, Vector3 openingMovement) =>
            gateLeaves.Add(new(BuildLeaf(), closedPosition, ClosedAngle: 0, openingMovement, OpeningRotation: 0));

        void AddTurningLeaf(Vector3 position, float closedAngle, float openingRotation) =>
            gateLeaves.Add(new(BuildLeaf(), position, closedAngle, OpeningMovement: Vector3.Zero, openingRotation));

        SceneObject BuildLeaf()
        {
            var leaf = new SceneObject("leaf", gate);
            SetModel(leaf, modelName);
            return leaf;
        }
    }

    /// <summary>Adds a camera that takes precedence over the one for the front of the hall as soon as it is activated.</summary>
    VirtualCamera AddInactiveCamera(Vector3 position, Vector3 target)
    {
        var camera = Object.AddCamera(position, target, FieldOfView);
        camera.Priority = 5;
        camera.BlendSeconds = 0.8f;
        camera.Object.IsActiveSelf = false;
        return camera;
    }

    static Lamp AddLamp(SceneObject parent, Vector3 position, string colour, float strength, float reach) =>
        new SceneObject("lamp", parent) { LocalPosition = position }.Add<Lamp>(lamp =>
        {
            lamp.Colour = Colour.FromHex(colour);
            lamp.Intensity = strength;
            lamp.LightRadius = reach;
        });

    static ParticleEffect AddEffect(SceneObject parent, Vector3 position, ParticleStyle style) =>
        new SceneObject("effect", parent) { LocalPosition = position }.Add<ParticleEffect>(effect =>
        {
            effect.Style = style;
            effect.PlaysOnEnable = false;
        });

    static void SetModel(SceneObject parent, string name) => parent.Add<ModelView>(view => view.ModelName = name);
}
