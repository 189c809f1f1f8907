namespace Vantor;

/// <summary>The 3D scrapyard: a row of presses, and at the left end of the row a crane for frames and vehicles.</summary>
public sealed class ScrapyardRoom : Component
{
    /// <summary>Seconds in which the camera moves from the presses to the crane.</summary>
    public const float CameraSeconds = 0.7f;

    const float CranePlace = -15.9f, Length = 3.5f, Height = 2.3f, Lowest = 0.62f, Swing = 1.4f;

    /// <summary>The height at which the ropes end inside a vehicle, as a fraction of the vehicle's height.</summary>
    const float RopeHeightShare = 0.45f;

    static readonly WorkshopRoomStyle style = new("scrap_bay", ["scrap_heap", "scrap_barrels", "scrap_dog"], CharacterType.KAITLYN, AudioList.WORKSHOP_PRESSING,
        CameraPosition: new(-2.1f, 2.8f, 7.4f), WorkerPosition: new(0.1f, 0, -1.05f), WorkerAngle: -10);

    VirtualCamera craneCamera = null!;
    SceneObject hook = null!, ropes = null!;

    public WorkshopRoom presses { get; private set; } = null!;

    /// <summary>The parent of the vehicle on the crane.</summary>
    public SceneObject vehicleParent { get; private set; } = null!;

    public static ScrapyardRoom Build(SceneObject parent)
    {
        var presses = WorkshopRoom.Build<PressMachine>(parent, style);
        return parent.Add<ScrapyardRoom>(yard =>
        {
            yard.presses = presses;
            var crane = new SceneObject("crane", parent) { LocalPosition = new(CranePlace, 0, 0) };
            var hook = crane.Add<ModelView>(static view => view.ModelName = "scrap_yard").Model.FindPoint("hook")!.Place.Translation;
            yard.hook = new SceneObject("hook", crane) { LocalPosition = hook };
            yard.ropes = new SceneObject("ropes", yard.hook);
            yard.ropes.Add<ModelView>(static view => view.ModelName = "scrap_ropes");
            yard.vehicleParent = new SceneObject("place", yard.hook);
            new SceneObject("worker", crane) { LocalPosition = new(3.5f, 0, 0.4f), LocalAngles = new(0, -26, 0), LocalScale = new(0.84f) }
                .Add<ModelView>(static view => view.ModelName = "character_kaitlyn");
            yard.craneCamera = crane.AddCamera(new(0, 2.5f, 8.6f), new(0, 1.35f, 0), 34);
            yard.craneCamera.Priority = 20;
            yard.craneCamera.BlendTime = CameraSeconds;
            yard.craneCamera.Object.ActiveSelf = false;
        });
    }

    public void ShowCrane(bool isShown) => craneCamera.Object.SetActive(isShown);

    /// <summary>Hangs a vehicle on the crane.</summary>
    public void HangVehicle(AssembledItemView vehicle)
    {
        var bounds = vehicle.body!.Model.Bounds;
        var scale = MathF.Min(Length / MathF.Max(bounds.Size.X, bounds.Size.Z), Height / bounds.Size.Y);
        vehicleParent.LocalScale = new(scale);
        vehicleParent.LocalPosition = new(0, Lowest - hook.LocalPosition.Y, 0);
        vehicleParent.LocalAngles = new(0, -24, 0);
        vehicle.blocks?.SetActive(false);
        // stretches the ropes, so that they end inside a vehicle of any height
        var ropeLength = hook.LocalPosition.Y - Lowest - bounds.Size.Y * scale * RopeHeightShare;
        ropes.LocalScale = new(1, ropeLength / -ropes.Get<ModelView>()!.Model.Bounds.Min.Y, 1);
    }

    protected override void OnStep()
    {
        if (craneCamera.Object.ActiveSelf)
            hook.LocalAngles = new(0, 0, Swing * MathF.Sin((float)World.Time.Now * 1.3f));
    }
}
