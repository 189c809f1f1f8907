namespace Vantor;

/// <summary>Builds vehicles whose parts can be removed. Each such part of a model has the name of the item that it stands for.</summary>
public static class VehicleFactory
{
    /// <summary>Name of the model's skin for a vehicle that hasn't been painted yet.</summary>
    public const string PrimerSkin = "primer";

    /// <summary>The width of the narrowest screen on which the usual field of view shows a whole vehicle, divided by its height.</summary>
    public const float MinAspectRatioForVehicle = 1;

    // distances in units of the vehicle's model, which is about 1.5 units long. Parts farther than EndDistance from its middle are at its nose or at its back
    const float RemovedDistance = 0.46f, RemovedHeight = 0.14f, EndDistance = 0.49f, SideDistance = 0.13f, MaxLowHeight = 0.22f, MinHeightOfHighPart = 0.6f;

    // where the parts lie on the floor in front of the vehicle, in two rows. Their middle is farther right, because the worker stands at the left
    const float FloorRowLength = 1.6f, FloorRowMiddle = 0.14f, FloorRowDistance = 0.55f, DistanceBetweenFloorRows = 0.36f;

    // how far to the side a camera must be to look straight into the hall, in which the vehicle stands at an angle
    const float CameraSidewaysInHall = 0.32f;

    /// <summary>The middle of a vehicle on its blocks.</summary>
    static readonly Vector3 vehicleMiddle = new(0, 0.3f, 0);

    // the degrees by which the vehicle turns to show a part at its front or back, and one on its far side. Its front then points a little to the player
    const float VehicleAngleForEnds = 55, VehicleAngleForFarSide = -144;

    // the degrees by which the vehicle turns to show a steering wheel, which only the driver sees from the front
    const float VehicleAngleForSteeringWheel = 155;

    /// <summary>How far from its place a new part begins to fly straight towards it, in units of the vehicle's model.</summary>
    const float ApproachDistance = 0.5f;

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

    /// <summary>Builds the model of the complete vehicle that belongs to a vehicle frame, on the blocks that support it in the hall.</summary>
    public static AssembledItemView BuildVehicle(SceneObject parent, FrameItemData frameData, string modelName)
    {
        var root = new SceneObject(modelName, parent);
        var blocks = BuildSupportBlocks(root, frameData);
        var body = new SceneObject("body", root).Add<ModelView>(view => view.ModelName = modelName);
        var closeUpCameras = new SceneObject("close-up cameras", root);
        var parts = AddRemovableParts(root, body, closeUpCameras, frameData);
        ChooseFloorPositions(parts, body);

        // the model of a boat contains some water, which must not be seen, because the hall in which boats are built has its own
        body.FindPart("wake")?.LocalScale = AssembledPartView.HiddenScale;

        var vehicle = root.Add<AssembledItemView>(view =>
        {
            view.parts = parts;
            view.bodyModel = body;
            view.supportBlocks = blocks;
            view.closeUpCameras = closeUpCameras;
        });
        vehicle.mainCollider = root.Add<BoxCollider>();
        vehicle.mainCollider.FitToModels();
        return vehicle;
    }

    static SceneObject BuildSupportBlocks(SceneObject parent, FrameItemData frameData)
    {
        // some vehicles have their own blocks
        var ownModelName = $"{frameData.id}_blocks";
        var modelName = ModelLibrary.Shared.ContainsModel(ownModelName) ? ownModelName : "shell_blocks";
        var blocks = new SceneObject("blocks", parent);
        blocks.Add<ModelView>(view => view.ModelName = modelName);
        return blocks;
    }

    static AssembledPartView[] AddRemovableParts(SceneObject parent, ModelView body, SceneObject closeUpCameras, FrameItemData frameData)
    {
        var removableParts = new List<AssembledPartView>();
        var isAircraft = frameData.frameType == FrameType.AIRCRAFT;

        // the first part of each model is its body
        foreach (var part in body.Model.Parts.Skip(1))
        {
            var itemId = GetPartItemId(frameData, part.Name);
            var isRemovable = itemId.Length > 0;
            if (isRemovable)
                removableParts.Add(AddPart(parent, body, closeUpCameras, part.Name, itemId, isAircraft));
        }

        // parts of the same kind are mounted in the order of this array. Those for which the vehicle needn't turn come first, so that it seldom turns
        return [.. removableParts.OrderBy(static part => MathF.Abs(part.vehicleAngle))];
    }

    /// <summary>
    /// Returns the id of the item that a part of a model stands for, such as "car_wheel" for "car_wheel3"; empty if the part can't be removed.
    /// </summary>
    public static string GetPartItemId(FrameItemData frameData, string partName)
    {
        var nameWithoutNumber = partName.TrimEnd([.. "0123456789"]);
        var isItem = Array.Exists(frameData.parts, part => part.itemConfigId == nameWithoutNumber);
        return isItem ? nameWithoutNumber : "";
    }

    /// <summary>Adds what a removable part needs: its places on and beside the vehicle, and a camera that shows it from near.</summary>
    static AssembledPartView AddPart(SceneObject frameRoot, ModelView body, SceneObject closeUpCameras, string partName, string itemId, bool isAircraft)
    {
        var partVisual = body.FindPart(partName)!;
        var partPivot = AddMountedPlace(body, partName, partVisual);
        var displacedPartRef = AddRemovedPlace(body, partName, partVisual);
        var partCentre = GetPartCentre(body, partName, partPivot);
        var vehicleAngle = GetVehicleAngle(itemId, partVisual.LocalPosition, isAircraft);
        var partCamera = AddPartCamera(closeUpCameras, partName, partPivot, partCentre, vehicleAngle);

        var approachDirection = GetApproachDirection(itemId, partPivot.LocalPosition, partCentre, isAircraft);
        var approachPosition = partPivot.LocalPosition + ApproachDistance * approachDirection;

        // some parts have a cover, such as the bonnet over an engine. Its name in the model is that of the part with "over_" in front
        var cover = FindCover(body, $"over_{partName}");
        return new SceneObject($"{partName} part", frameRoot).Add<AssembledPartView>(part =>
        {
            part.partsValidForFeedback = [itemId];
            part.frameRoot = frameRoot;
            part.partVisual = partVisual;
            part.partPivot = partPivot;
            part.displacedPartRef = displacedPartRef;
            part.approachPosition = approachPosition;
            part.partCamera = partCamera;
            part.centre = new($"{partName} centre", body.Object) { LocalPosition = partCentre };
            part.cover = cover;
            part.vehicleAngle = vehicleAngle;
        });
    }

    static PartCover? FindCover(ModelView body, string name)
    {
        if (body.FindPart(name) is not { } piece)
            return null;

        var mesh = body.Model.GetPartMesh(body.Model.FindPartIndex(name), "");
        return new(piece, mesh.Bounds);
    }

    /// <summary>Adds an object that marks where a part is while it is mounted. At first, all parts of a model are mounted.</summary>
    static SceneObject AddMountedPlace(ModelView body, string partName, SceneObject part) => new($"{partName} place", body.Object)
    {
        LocalPosition = part.LocalPosition,
        LocalRotation = part.LocalRotation,
        LocalScale = part.LocalScale,
    };

    /// <summary>Adds an object that marks where a part floats beside the vehicle while it isn't mounted.</summary>
    static SceneObject AddRemovedPlace(ModelView body, string partName, SceneObject part)
    {
        var mountedPosition = part.LocalPosition;
        return new($"{partName} off", body.Object)
        {
            LocalPosition = mountedPosition + GetRemovalDirection(mountedPosition) * RemovedDistance + new Vector3(0, RemovedHeight, 0),
            LocalRotation = part.LocalRotation,
        };
    }

    /// <summary>Chooses for each part where it lies on the floor after it has come off the vehicle. The parts form two rows in front of it.</summary>
    static void ChooseFloorPositions(AssembledPartView[] parts, ModelView body)
    {
        // the parts lie in the same order as on the vehicle, because they would otherwise fall through each other and through the wings
        foreach (var (index, part) in parts.OrderBy(static part => part.partPivot.LocalPosition.X).Index())
        {
            var x = GetFloorX(index, parts.Length, mountedX: part.partPivot.LocalPosition.X);
            var isInSecondRow = index % 2 == 1;
            var z = FloorRowDistance + (isInSecondRow ? DistanceBetweenFloorRows : 0);

            // the part's origin is so high that its lowest point touches the floor. If a part lies on its side, its Z axis points up
            var partBounds = body.Model.GetPartMesh(body.Model.FindPartIndex(part.partVisual.Name), "").Bounds;
            part.liesOnSide = IsWheelShaped(partBounds.Size);
            var lowestPoint = part.liesOnSide ? partBounds.Min.Z : partBounds.Min.Y;
            part.floorPosition = new(x, -lowestPoint, z);
        }
    }

    /// <summary>Returns how far to the right a part lies on the floor. The parts are evenly distributed, but those at the nose can be farther apart.</summary>
    /// <param name="index">The part's place in the order from left to right.</param>
    /// <param name="mountedX">How far to the right the part is while it is mounted.</param>
    static float GetFloorX(int index, int partCount, float mountedX)
    {
        // the row has a section of the same length for each part, and the part lies in the middle of its section
        var fractionOfRow = (index + 0.5f) / partCount;
        var evenX = FloorRowMiddle + FloorRowLength * (fractionOfRow - 0.5f);
        var isAtNose = mountedX > EndDistance;
        if (!isAtNose)
            return evenX;

        // the parts at the nose are three times as far apart as on the vehicle, because they would otherwise end inside each other
        const float stretchFactor = 3;
        var distanceFromNoseStart = mountedX - EndDistance;
        var stretchedX = EndDistance + stretchFactor * distanceFromNoseStart;
        return MathF.Max(evenX, stretchedX);
    }

    /// <summary>Returns whether a part is round and flat, so that it lies on its side.</summary>
    static bool IsWheelShaped(Vector3 size)
    {
        var isRound = MathF.Abs(size.X - size.Y) < 0.1f * size.X;
        var isFlat = size.Z < 0.8f * size.X;
        return isRound && isFlat;
    }

    /// <summary>Returns true if a part is at the front or at the back of the vehicle.</summary>
    static bool IsAtEnd(Vector3 partPosition) => MathF.Abs(partPosition.X) > EndDistance;

    /// <summary>Returns -1 if a part is on the far side of the vehicle, and otherwise 1.</summary>
    static int GetSide(Vector3 partPosition) => partPosition.Z < -SideDistance ? -1 : 1;

    /// <summary>Returns the degrees by which the vehicle turns, until the side or the end with this part faces the camera.</summary>
    static float GetVehicleAngle(string itemId, Vector3 partPosition, bool isAircraft)
    {
        if (IsAtEnd(partPosition))
            return -VehicleAngleForEnds * MathF.Sign(partPosition.X);

        // from the front, the player sees both wheels of an aircraft below its body
        if (isAircraft && IsLow(partPosition))
            return -VehicleAngleForEnds;

        if (itemId is "steering_wheel" or "ship_helm")
            return VehicleAngleForSteeringWheel;

        return GetSide(partPosition) < 0 ? VehicleAngleForFarSide : 0;
    }

    static bool IsLow(Vector3 partPosition) => partPosition.Y < MaxLowHeight;

    /// <summary>Returns the direction from the place of a part to the side from which a new part can reach this place without touching the vehicle.</summary>
    static Vector3 GetApproachDirection(string itemId, Vector3 partPosition, Vector3 partCentre, bool isAircraft)
    {
        // the wheel of a ship comes from behind, because the sail is above it, and there are railings at both sides
        if (itemId == "ship_helm")
            return -Vector3.UnitX;

        // a sail comes from the side, because it would be above the picture if it came from above
        if (IsHigh(partCentre) && !IsAtEnd(partPosition))
            return Vector3.UnitZ;

        // the wheel of an aircraft comes from the front and from its own side, below the wing and beside the propeller
        if (isAircraft && IsLow(partPosition))
            return Vector3.Normalize(new(1, 0, GetSide(partPosition)));

        return GetRemovalDirection(partPosition);
    }

    /// <summary>Returns true for the middle of a part that is high above the vehicle, such as a sail.</summary>
    static bool IsHigh(Vector3 partCentre) => partCentre.Y > MinHeightOfHighPart;

    /// <summary>Returns the direction from the place of a part to the place where it floats after it was removed.</summary>
    static Vector3 GetRemovalDirection(Vector3 partPosition)
    {
        // parts at the front and at the back move along the vehicle, which is the x axis, and a little sideways
        var sidewards = GetSide(partPosition);
        if (IsAtEnd(partPosition))
        {
            var lengthwise = MathF.Sign(partPosition.X);
            return Vector3.Normalize(new(lengthwise, 0, sidewards * 0.5f));
        }

        // parts at the side and low parts move sideways, all others upwards
        var movesSideways = MathF.Abs(partPosition.Z) > SideDistance || IsLow(partPosition);
        return movesSideways ? new(0, 0, sidewards) : Vector3.Normalize(new(0, 1, 0.2f));
    }

    /// <summary>Returns the centre of a mounted part, because the part's origin is the point where it is fixed.</summary>
    static Vector3 GetPartCentre(ModelView body, string partName, SceneObject mountedPlace)
    {
        var partMesh = body.Model.GetPartMesh(body.Model.FindPartIndex(partName), "");
        return mountedPlace.LocalPosition + Vector3.Transform(partMesh.Bounds.Centre * mountedPlace.LocalScale, mountedPlace.LocalRotation);
    }

    /// <summary>Adds the camera for the close-up of a part. It doesn't move while the vehicle turns.</summary>
    /// <param name="vehicleAngle">The degrees by which the vehicle turns to show the part.</param>
    static VirtualCamera AddPartCamera(SceneObject closeUpCameras, string partName, SceneObject mountedPlace, Vector3 partCentre, float vehicleAngle)
    {
        var vehicleTurn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, vehicleAngle * MathF.PI / 180);
        var centreAfterTurn = Vector3.Transform(partCentre, vehicleTurn);

        // the vehicle stands on its blocks while the player mounts the parts
        centreAfterTurn.Y += AssembledItemView.BlockHeight;

        // the camera aims at a point near the vehicle's middle, because it would otherwise swing far to the side for each part.
        // For a high part, such as a sail, it aims higher and is farther away, because the part would otherwise be above the picture
        var (wayFractionToPart, cameraDistance) = IsHigh(partCentre) ? (0.8f, 4.6f) : (0.3f, 2.9f);
        var target = Vector3.Lerp(vehicleMiddle, centreAfterTurn, wayFractionToPart);
        var cameraOffset = cameraDistance * GetCameraDirection(mountedPlace.LocalPosition, target.X);
        var cameraObject = new SceneObject($"{partName} camera", closeUpCameras)
        {
            LocalPosition = target + cameraOffset,
            LocalRotation = Maths.DirectionToRotation(-cameraOffset),
            IsActiveSelf = false,
        };
        var camera = cameraObject.Add<VirtualCamera>(static camera =>
        {
            camera.VerticalFieldOfViewDegrees = 36;
            camera.MinAspectRatio = MinAspectRatioForVehicle;
            camera.NearDistance = 0.1f;
            camera.BlendSeconds = AssembledPartView.CameraBlendSeconds;
            camera.Priority = AssembledPartView.CAM_NORMAL_PRIORITY;
            camera.TargetScreenPosition = AssembledPartView.CloseUpScreenPosition;
        });

        camera.FollowedObject = new SceneObject($"{partName} target", closeUpCameras) { LocalPosition = target };
        return camera;
    }

    /// <summary>Returns the direction from a part that faces the camera to the camera.</summary>
    /// <param name="partX">How far the part is to the right of the vehicle's middle, after the vehicle has turned.</param>
    static Vector3 GetCameraDirection(Vector3 partPosition, float partX)
    {
        // for each metre in front of the part, the camera is this far above it. It looks at low parts from a lower position, because a wing would cover them
        // from above
        var metresUp = IsLow(partPosition) ? 0.26f : 0.5f;

        // the camera stays near the middle of the gate, because the wall beside the gate would cover the vehicle from farther outside. So it is farther to the
        // left for a part at the right, and the other way round
        var metresToRight = CameraSidewaysInHall - partX * 0.5f;
        return Vector3.Normalize(new(metresToRight, metresUp, 1));
    }
}
