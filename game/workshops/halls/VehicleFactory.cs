namespace Vantor;

/// <summary>Builds vehicles with removable parts. The parts of the models are named after the items that they stand for.</summary>
public static class VehicleFactory
{
    /// <summary>The skin of a vehicle that isn't painted yet.</summary>
    public const string PrimerSkin = "primer";

    // in units of the vehicle's model, which is about 1.5 units long
    const float RemovedDistance = 0.46f, RemovedHeight = 0.14f, CameraDistance = 1.8f, EndAngle = 55, Ends = 0.49f, Sides = 0.13f, Low = 0.22f;

    /// <summary>Builds the vehicle that belongs to a frame. Returns null if its parent was destroyed meanwhile.</summary>
    /// <param name="model">The name of the model: that of the plain vehicle or of the golden one.</param>
    public static async Task<AssembledItemView?> Load(SceneObject place, FrameItemData plan, string model)
    {
        // prepares the model in the background, so that no frame has to wait for it
        await BackgroundWork.Run(() => ModelLibrary.Content.BuildMeshes([(model, "")]));
        return place.IsDestroyed ? null : Build(place, plan, model);
    }

    public static AssembledItemView Build(SceneObject place, FrameItemData plan, string model)
    {
        var home = new SceneObject(model, place);
        var blocks = new SceneObject("blocks", home);
        blocks.Add<ModelView>(view => view.ModelName = ModelLibrary.Content.Exists($"{plan.id}_blocks") ? $"{plan.id}_blocks" : "shell_blocks");
        var body = new SceneObject("body", home).Add<ModelView>(view => view.ModelName = model);
        var parts = body.Model.Parts.Skip(1).Where(part => GetItemId(plan, part.Name).Length > 0)
            .Select(part => Part(home, body, part.Name, GetItemId(plan, part.Name))).ToArray();
        // hides the model's own water, because the halls have theirs
        body.GetPart("wake")?.LocalScale = AssembledPartView.HiddenScale;
        var view = home.Add<AssembledItemView>(one =>
        {
            one.parts = parts;
            one.body = body;
            one.blocks = blocks;
        });
        view.mainCollider = home.Add<BoxCollider>();
        view.mainCollider.FitToModels();
        return view;
    }

    /// <summary>Returns the id of the item that a part of a model stands for, such as "car_wheel" for "car_wheel3". Empty for other parts.</summary>
    public static string GetItemId(FrameItemData plan, string part) =>
        plan.parts.FirstOrDefault(one => part.TrimEnd([.. "0123456789"]) == one.itemConfigId)?.itemConfigId ?? "";

    static AssembledPartView Part(SceneObject home, ModelView body, string name, string kind)
    {
        var visual = body.GetPart(name)!;
        var rest = visual.LocalPosition;
        var side = rest.Z < -Sides ? -1 : 1;
        // the vehicle turns until the side or the end with this part faces the camera
        var turn = MathF.Abs(rest.X) > Ends ? -EndAngle * MathF.Sign(rest.X) : side < 0 ? 180 : 0;
        // a removed part waits in front of the vehicle's end, beside the vehicle or above it, depending on where it is mounted
        var way = MathF.Abs(rest.X) > Ends ? new Vector3(MathF.Sign(rest.X), 0, side * 0.5f)
            : MathF.Abs(rest.Z) > Sides || rest.Y < Low ? new Vector3(0, 0, side)
            : new(0, 1, 0.2f);
        var pivot = new SceneObject($"{name} place", body.Object)
        {
            LocalPosition = rest,
            LocalRotation = visual.LocalRotation,
            LocalScale = visual.LocalScale,
        };
        var displaced = new SceneObject($"{name} off", body.Object)
        {
            LocalPosition = rest + Vector3.Normalize(way) * RemovedDistance + new Vector3(0, RemovedHeight, 0),
            LocalRotation = visual.LocalRotation,
        };
        // low parts are seen from a low position, because a wing would hide them from above
        var from = Vector3.Transform(Vector3.Normalize(new(0, rest.Y < Low ? 0.1f : 0.5f, 1)) * CameraDistance,
            Quaternion.CreateFromAxisAngle(Vector3.UnitY, -turn * MathF.PI / 180));
        var eye = new SceneObject($"{name} camera", body.Object) { LocalPosition = rest + from, LocalRotation = Maths.LookAlong(-from), ActiveSelf = false };
        var camera = eye.Add<VirtualCamera>(static one =>
        {
            one.FieldOfView = 36;
            one.Near = 0.1f;
            one.BlendTime = AssembledPartView.BlendSeconds;
            one.Priority = 10;
            one.ScreenPosition = AssembledPartView.ScreenPosition;
        });
        // the camera aims at the part's centre, because the part's origin is the point where it is fixed
        camera.Follow = new SceneObject($"{name} centre", pivot) { LocalPosition = body.Model.GetPartMesh(body.Model.FindPart(name), "").Bounds.Centre };
        return new SceneObject($"{name} part", home).Add<AssembledPartView>(part =>
        {
            part.partsValidForFeedback = [kind];
            part.frameRoot = home;
            part.partVisual = visual;
            part.partPivot = pivot;
            part.displacedPartRef = displaced;
            part.partCamera = camera;
            part.rendererToDisableDuringFeedback = body.GetPart($"over_{name}");
            part.vehicleAngle = turn;
        });
    }
}
