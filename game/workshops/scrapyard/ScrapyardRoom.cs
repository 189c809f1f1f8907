namespace Vantor;

/// <summary>The 3D scrapyard: a row of presses, and at the left end of the row a crane for vehicles and vehicle frames.</summary>
public sealed class ScrapyardRoom : Component
{
    /// <summary>Seconds in which the camera moves from the presses to the crane.</summary>
    public const float CameraMoveSeconds = 0.7f;

    /// <summary>The time in which the hook of the crane rises out of the picture with a vehicle, or comes down again, in seconds.</summary>
    const float HookMoveSeconds = 0.9f;

    /// <summary>How far the hook rises to be above the picture.</summary>
    const float RaisedHookMetres = 3.7f;

    const float CraneX = -15.9f, MaxVehicleLength = 3.5f, MaxVehicleHeight = 2.3f, HookSwingAngle = 1.4f;

    /// <summary>The height of the hanging vehicle's lower edge above the ground.</summary>
    const float VehicleBottom = 0.62f;

    /// <summary>The height at which the crane's ropes end inside the hanging vehicle, as a fraction of the vehicle's height.</summary>
    const float RopeHeightFraction = 0.45f;

    /// <summary>The angle by which the hanging vehicle is turned, so that it shows its side and a part of its front, in degrees.</summary>
    const float VehicleAngle = -24;

    static readonly WorkshopRoomStyle scrapPressAreaStyle = new("scrap_bay",
        ["scrap_heap", "scrap_barrels", "scrap_dog"], CharacterType.KAITLYN, AudioList.WORKSHOP_PRESSING,
        CameraPosition: new(-2.6f, 3.3f, 9.2f), WorkerPosition: new(0.1f, 0, -1.05f), WorkerAngle: -10);

    const float WorkerScale = 0.84f;

    VirtualCamera craneCamera = null!;
    ModelView worker = null!;
    WorkerPose workerPose = null!;
    float workerAngle;

    /// <summary>Until this time, the worker watches how parts come off the vehicle.</summary>
    double workerWatchesUntil;
    SceneObject hook = null!, ropes = null!;

    /// <summary>The position of the hook while a vehicle hangs on it.</summary>
    Vector3 hookPosition;

    public WorkshopRoom scrapPressArea { get; private set; } = null!;

    /// <summary>The parent of the vehicle on the crane.</summary>
    public SceneObject vehicleParent { get; private set; } = null!;

    public static ScrapyardRoom Build(SceneObject parent)
    {
        var presses = WorkshopRoom.Build<ScrapPressMachine>(parent, scrapPressAreaStyle);
        return parent.Add<ScrapyardRoom>(yard =>
        {
            yard.scrapPressArea = presses;
            var crane = new SceneObject("crane", parent) { LocalPosition = new(CraneX, 0, 0) };
            yard.BuildCrane(crane);
        });
    }

    /// <summary>Builds the crane with its ropes, the worker beside it, and the camera that shows it.</summary>
    void BuildCrane(SceneObject crane)
    {
        var craneModel = crane.Add<ModelView>(static view => view.ModelName = "scrap_yard").Model;
        hookPosition = craneModel.FindPoint("hook")!.ToPart.Translation;
        hook = new SceneObject("hook", crane) { LocalPosition = hookPosition };
        ropes = new SceneObject("ropes", hook);
        ropes.Add<ModelView>(static view => view.ModelName = "scrap_ropes");
        vehicleParent = new SceneObject("place", hook);

        BuildWorker(crane);
        BuildCamera(crane);
    }

    /// <summary>Builds the man who also builds vehicles. The worker from the presses would be at both places at once.</summary>
    void BuildWorker(SceneObject crane)
    {
        var workerObject = new SceneObject("worker", crane) { LocalPosition = new(-3.05f, 0, 0.5f) };
        worker = workerObject.Add<ModelView>(static view => view.ModelName = "character_darezediv");
        workerPose = new(worker);
        AnimateWorker();
    }

    /// <summary>Lets the worker turn to the vehicle and be pleased about the parts that come off it.</summary>
    public void LetWorkerWatchParts()
    {
        const float seconds = 2;
        workerWatchesUntil = World.Time.ScaledSeconds + seconds;
    }

    void AnimateWorker()
    {
        const float usualAngle = 26, angleToVehicle = 62;
        var isWatching = World.Time.ScaledSeconds < workerWatchesUntil;
        workerAngle = WalkingPeople.TurnTowards(workerAngle, isWatching ? angleToVehicle : usualAngle, World.Time.DeltaSeconds);
        worker.Object.LocalEulerAngles = new(0, workerAngle, 0);

        // the worker breathes, and bends the knees when the pose changes
        workerPose.Show(isWatching ? "act_hands_smiling" : "neutral");
        var breath = 0.008f * MathF.Sin(World.Time.AnimationSeconds * 2.1f);
        worker.Object.LocalScale = new(WorkerScale, WorkerScale * (1 + breath) * workerPose.HeightFactor, WorkerScale);
    }

    void BuildCamera(SceneObject crane)
    {
        // as soon as this camera is active, it is used instead of the one that shows the presses
        craneCamera = crane.AddCamera(position: new(0, 2.5f, 8.6f), target: new(0, 1.35f, 0), fieldOfView: 34);
        craneCamera.Priority = 20;
        craneCamera.BlendSeconds = CameraMoveSeconds;
        craneCamera.Object.IsActiveSelf = false;
    }

    /// <summary>Moves the camera to the crane, or back to the presses.</summary>
    public void ShowCrane(bool isShown) => craneCamera.Object.SetActive(isShown);

    /// <summary>Hangs a vehicle on the crane. Vehicles of all sizes are scaled to fit there.</summary>
    public void HangVehicle(AssembledItemView vehicle)
    {
        var size = vehicle.bodyModel!.Model.Bounds.Size;
        var scale = MathF.Min(MaxVehicleLength / MathF.Max(size.X, size.Z), MaxVehicleHeight / size.Y);
        vehicleParent.LocalScale = new(scale);
        vehicleParent.LocalEulerAngles = new(0, VehicleAngle, 0);

        // this position is relative to the hook
        vehicleParent.LocalPosition = new(0, VehicleBottom - hookPosition.Y, 0);

        vehicle.supportBlocks?.SetActive(false);
        StretchRopes(vehicleHeight: size.Y * scale);
    }

    Vector3 RaisedHookPosition => hookPosition + new Vector3(0, RaisedHookMetres, 0);

    /// <summary>Places the hook without an animation. An empty hook is above the picture, because its ropes would be spread as if they held a vehicle.</summary>
    public void PlaceHook(bool hasVehicle) => hook.LocalPosition = hasVehicle ? hookPosition : RaisedHookPosition;

    /// <summary>Raises the hook out of the picture, with the vehicle on it. The task ends when it is there.</summary>
    public async Task RaiseHook()
    {
        World.Tweens.Kill(hook);
        await hook.TweenLocalPosition(RaisedHookPosition, HookMoveSeconds, Ease.QuadIn);
    }

    /// <summary>Lets the hook come down with a vehicle.</summary>
    public void LowerHook()
    {
        World.Tweens.Kill(hook);
        hook.TweenLocalPosition(hookPosition, HookMoveSeconds, Ease.QuadOut);
    }

    /// <summary>Stretches the ropes, so that they reach from the hook into the vehicle.</summary>
    void StretchRopes(float vehicleHeight)
    {
        var ropeLength = hookPosition.Y - VehicleBottom - vehicleHeight * RopeHeightFraction;

        // the ropes hang down from the origin of their model, so its lowest point shows how long they are
        var modelLength = -ropes.Get<ModelView>()!.Model.Bounds.Min.Y;
        ropes.LocalScale = new(1, ropeLength / modelLength, 1);
    }

    protected override void OnStep()
    {
        if (!craneCamera.Object.IsActiveSelf)
            return;

        hook.LocalEulerAngles = new(0, 0, HookSwingAngle * MathF.Sin(World.Time.AnimationSeconds * 1.3f));
        AnimateWorker();
    }
}
