namespace Vantor;

/// <summary>Creates places for trash on those roads of the city that no car uses.</summary>
public static class RoadTrashBuilder
{
    const float TrashScale = 1.35f;

    static readonly TrashSpot[] spots =
    [
        new(1, 2, true, 3), new(3, 3, true, 3), new(2, 0, false, 5), new(0, 1, true, 4), new(0, 0, true, -3),
        new(0, 2, false, -4), new(3, 1, true, 4), new(3, 2, true, -2), new(3, 0, false, -5), new(3, 2, false, 5),
    ];

    /// <summary>Effect that is shown after a piece of trash has been cleaned up.</summary>
    static readonly ParticleStyle cleanEffect =
        ParticleStyle.Sparkles with { ParticlesAtStart = 34, StartArea = new(5, 1.5f, 5), SizeOverTime = new(0.6f, 1.6f, 0) };

    public static void RegisterTrashModels(Assets assets)
    {
        foreach (var type in Enum.GetValues<RoadTrashMaintenanceType>())
            if (type != RoadTrashMaintenanceType.NONE)
                assets.RegisterTemplate(RoadMaintenanceCityObjController.GetAssetAddress(type),
                    parent => BuildTrash(parent, $"trash_{type}".ToLowerInvariant()));
        assets.RegisterTemplate("interactable_maintenance_road_city_obj",
            static parent => new SceneObject("help", parent).Add<MaintenanceCityObjView>().Object);
    }

    static SceneObject BuildTrash(SceneObject? parent, string model)
    {
        var trash = new SceneObject(model, parent) { LocalScale = new(TrashScale) };
        var view = trash.Add<ModelView>(one => one.ModelName = model);
        var bounds = view.Model.Bounds;
        var box = trash.Add<BoxCollider>(one =>
        {
            one.Centre = bounds.Centre with { Y = MathF.Max(0.8f, bounds.Centre.Y) };
            one.Size = Vector3.Max(bounds.Size, new(4, 1.6f, 4));
        });
        trash.Add<BaseCityObjectComponent>(one => one.objCollider = box);
        return trash;
    }

    public static void BuildTrashSpots(SceneObject parent)
    {
        for (var index = 0; index < spots.Length; index++)
        {
            var (column, row, isEast, offset) = spots[index];
            var half = (CityModelBuilder.GetBlockCentre(1, 1) - CityModelBuilder.GetBlockCentre(0, 0)) / 2;
            var position = CityModelBuilder.GetBlockCentre(column, row) + (isEast ? new Vector3(half.X, 0.03f, offset) : new Vector3(offset, 0.03f, half.Z));
            BuildSpot(new SceneObject($"trash spot {index + 1}", parent) { LocalPosition = position, LocalEulerAngles = new(0, isEast ? 0 : 90, 0) }, isEast);
        }
    }

    static void BuildSpot(SceneObject spot, bool isEast)
    {
        // looks along the street, because buildings would hide the view from other directions
        var direction = isEast ? new Vector3(-0.16f, -0.62f, -0.77f) : new Vector3(0.77f, -0.62f, -0.16f);
        var closeUp = new SceneObject("close-up", spot)
        {
            // raises the camera, so that the trash lies lower on the screen and the page's title doesn't cover it
            Position = spot.Position - direction * 17 + new Vector3(0, 1.4f, 0),
            Rotation = Maths.DirectionToRotation(direction),
        };
        closeUp.SetActive(false);
        var controller = spot.Add<BaseCityObjController>(one =>
        {
            one.useTriggerLoadObj = false;
            one.activeOnVisit = true;
            one.cityInteractableObjectType = CityInteractableObjectType.MAINTENANCE_ROAD;
            one.endFeedback = spot.AddFeedbackEffects(new ParticlesFeedback(spot, cleanEffect),
                new ParticlesFeedback(spot, ParticleStyle.Dust), new AudioFeedback(AudioList.CLEANING_REVEAL));
        });
        spot.Add<RoadMaintenanceCityObjController>(one =>
        {
            one.cityObjController = controller;
            one.roadMaintenanceCamera = closeUp.Add<VirtualCamera>(static camera => camera.Priority = 10);
        });
    }

    /// <summary>A place for trash on the street east or south of a block. The offset is in metres along the street, from the block's middle.</summary>
    readonly record struct TrashSpot(int Column, int Row, bool IsEast, float Offset);
}
