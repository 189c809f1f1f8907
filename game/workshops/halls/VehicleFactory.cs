namespace Vantor;

/// <summary>Builds vehicles whose parts can be removed. Each such part of a model has the name of the item that it stands for.</summary>
public static class VehicleFactory
{
    /// <summary>Name of the model's skin for a vehicle that hasn't been painted yet.</summary>
    public const string PrimerSkin = "primer";

    // distances in units of the vehicle's model, which is about 1.5 units long
    const float RemovedDistance = 0.46f, RemovedHeight = 0.14f, CameraDistance = 1.8f, EndDistance = 0.49f, SideDistance = 0.13f, MaxLowHeight = 0.22f;

    // the degrees by which the vehicle turns to show a part at its front or back
    const float EndViewAngle = 55;

    /// <summary>
    /// Loads and builds the model of the complete vehicle that belongs to a vehicle frame. Returns null if its parent has been destroyed in the meantime.
    /// </summary>
    /// <param name="modelName">The model of the plain vehicle or of the golden one.</param>
    public static async Task<AssembledItemView?> LoadAndBuildVehicle(SceneObject parent, FrameItemData frameData, string modelName)
    {
        // builds the model on another thread, so that the game doesn't stutter
        await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes([(modelName, "")]));
        return parent.IsDestroyed ? null : BuildVehicle(parent, frameData, modelName);
    }

    public static AssembledItemView BuildVehicle(SceneObject parent, FrameItemData frameData, string modelName)
    {
        var root = new SceneObject(modelName, parent);
        var blocks = new SceneObject("blocks", root);
        blocks.Add<ModelView>(view => view.ModelName = ModelLibrary.Shared.ContainsModel($"{frameData.id}_blocks") ? $"{frameData.id}_blocks" : "shell_blocks");
        var body = new SceneObject("body", root).Add<ModelView>(view => view.ModelName = modelName);
        var parts = body.Model.Parts.Skip(1).Where(part => GetPartItemId(frameData, part.Name).Length > 0)
            .Select(part => AddPart(root, body, part.Name, GetPartItemId(frameData, part.Name))).ToArray();

        // hides the water that is part of a boat's model, because the hall in which boats are built has its own water
        body.FindPart("wake")?.LocalScale = AssembledPartView.HiddenScale;
        var view = root.Add<AssembledItemView>(component =>
        {
            component.parts = parts;
            component.bodyModel = body;
            component.supportBlocks = blocks;
        });
        view.mainCollider = root.Add<BoxCollider>();
        view.mainCollider.FitToModels();
        return view;
    }

    /// <summary>
    /// Returns the id of the item that a part of a model stands for, such as "car_wheel" for "car_wheel3"; empty if the part can't be removed.
    /// </summary>
    public static string GetPartItemId(FrameItemData frameData, string partName) =>
        frameData.parts.FirstOrDefault(framePart => partName.TrimEnd([.. "0123456789"]) == framePart.itemConfigId)?.itemConfigId ?? "";

    static AssembledPartView AddPart(SceneObject parent, ModelView body, string partName, string itemId)
    {
        var visual = body.FindPart(partName)!;
        var mountedPosition = visual.LocalPosition;
        var side = mountedPosition.Z < -SideDistance ? -1 : 1;

        // the vehicle turns until the side or the end with this part faces the camera
        var turn = MathF.Abs(mountedPosition.X) > EndDistance ? -EndViewAngle * MathF.Sign(mountedPosition.X) : side < 0 ? 180 : 0;

        // a removed part floats in front of the vehicle, behind it, beside it or above it, depending on where the part is mounted
        var removalDirection = MathF.Abs(mountedPosition.X) > EndDistance ? new Vector3(MathF.Sign(mountedPosition.X), 0, side * 0.5f)
            : MathF.Abs(mountedPosition.Z) > SideDistance || mountedPosition.Y < MaxLowHeight ? new Vector3(0, 0, side)
            : new(0, 1, 0.2f);
        var pivot = new SceneObject($"{partName} place", body.Object)
        {
            LocalPosition = mountedPosition,
            LocalRotation = visual.LocalRotation,
            LocalScale = visual.LocalScale,
        };
        var displaced = new SceneObject($"{partName} off", body.Object)
        {
            LocalPosition = mountedPosition + Vector3.Normalize(removalDirection) * RemovedDistance + new Vector3(0, RemovedHeight, 0),
            LocalRotation = visual.LocalRotation,
        };

        // the camera looks at low parts from a low position, because a wing would cover them from above
        var cameraOffset = Vector3.Transform(Vector3.Normalize(new(0, mountedPosition.Y < MaxLowHeight ? 0.1f : 0.5f, 1)) * CameraDistance,
            Quaternion.CreateFromAxisAngle(Vector3.UnitY, -turn * MathF.PI / 180));
        var cameraObject = new SceneObject($"{partName} camera", body.Object)
        {
            LocalPosition = mountedPosition + cameraOffset,
            LocalRotation = Maths.DirectionToRotation(-cameraOffset),
            IsActiveSelf = false,
        };
        var camera = cameraObject.Add<VirtualCamera>(static component =>
        {
            component.VerticalFieldOfViewDegrees = 36;
            component.NearDistance = 0.1f;
            component.BlendSeconds = AssembledPartView.CameraBlendSeconds;
            component.Priority = 10;
            component.TargetScreenPosition = AssembledPartView.CloseUpScreenPosition;
        });

        // the camera aims at the part's centre, because the part's origin is the point where it is fixed
        var partMesh = body.Model.GetPartMesh(body.Model.FindPartIndex(partName), "");
        camera.FollowedObject = new SceneObject($"{partName} centre", pivot) { LocalPosition = partMesh.Bounds.Centre };
        return new SceneObject($"{partName} part", parent).Add<AssembledPartView>(part =>
        {
            part.partsValidForFeedback = [itemId];
            part.frameRoot = parent;
            part.partVisual = visual;
            part.partPivot = pivot;
            part.displacedPartRef = displaced;
            part.partCamera = camera;
            part.rendererToDisableDuringFeedback = body.FindPart($"over_{partName}");
            part.vehicleAngle = turn;
        });
    }
}
