namespace Vantor;

/// <summary>Creates places for trash on those roads of the city that no car uses.</summary>
public static class RoadTrashBuilder
{
    const float TrashScale = 1.35f, StreetHeight = 0.03f;

    /// <summary>Minimum size of the area in which a tap hits a piece of trash, in metres.</summary>
    static readonly Vector3 minTapArea = new(4, 1.6f, 4);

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
        {
            if (type == RoadTrashMaintenanceType.NONE)
                continue;

            var modelName = $"trash_{type}".ToLowerInvariant();
            assets.RegisterTemplate(RoadMaintenanceCityObjController.GetAssetAddress(type), parent => BuildTrash(parent, modelName));
        }

        // the object that handles taps on a piece of trash
        assets.RegisterTemplate("interactable_maintenance_road_city_obj",
            static parent => new SceneObject("help", parent).Add<MaintenanceCityObjView>().Object);
    }

    /// <summary>Builds a piece of trash. Small pieces get a larger area for taps.</summary>
    static SceneObject BuildTrash(SceneObject? parent, string modelName)
    {
        var trash = new SceneObject(modelName, parent) { LocalScale = new(TrashScale) };
        var bounds = trash.Add<ModelView>(view => view.ModelName = modelName).Model.Bounds;

        // keeps the area above the ground
        var centreHeight = MathF.Max(minTapArea.Y / 2, bounds.Centre.Y);
        var tapArea = trash.Add<BoxCollider>(box =>
        {
            box.Centre = bounds.Centre with { Y = centreHeight };
            box.Size = Vector3.Max(bounds.Size, minTapArea);
        });
        trash.Add<BaseCityObjectComponent>(component => component.objCollider = tapArea);
        return trash;
    }

    public static void BuildTrashSpots(SceneObject parent)
    {
        for (var index = 0; index < spots.Length; index++)
        {
            var spot = spots[index];
            // the street east of a block runs north, and the one south of it runs east
            var runsNorth = spot.IsEastOfBlock;
            var spotObject = new SceneObject($"trash spot {index + 1}", parent)
            {
                LocalPosition = GetSpotPosition(spot),
                LocalEulerAngles = new(0, runsNorth ? 0 : 90, 0),
            };
            BuildSpot(spotObject, runsNorth);
        }
    }

    /// <summary>Returns the position of a place for trash, which lies in the middle of a street.</summary>
    static Vector3 GetSpotPosition(TrashSpot spot)
    {
        // a street lies halfway between the centres of two neighbouring blocks
        var toNextBlocks = CityModelBuilder.GetBlockCentre(1, 1) - CityModelBuilder.GetBlockCentre(0, 0);
        var toStreets = toNextBlocks / 2;
        var fromBlockCentre = spot.IsEastOfBlock
            ? new Vector3(toStreets.X, StreetHeight, spot.DistanceAlongStreet)
            : new Vector3(spot.DistanceAlongStreet, StreetHeight, toStreets.Z);
        return CityModelBuilder.GetBlockCentre(spot.Column, spot.Row) + fromBlockCentre;
    }

    /// <summary>Prepares a place for trash, which is clean at first.</summary>
    /// <param name="runsNorth">Whether the street runs north, and not east.</param>
    static void BuildSpot(SceneObject spot, bool runsNorth)
    {
        var camera = BuildCamera(spot, runsNorth);
        var trash = spot.Add<BaseCityObjController>(controller =>
        {
            // the RoadMaintenanceCityObjController below decides when trash appears here
            controller.useTriggerLoadObj = false;
            // players can also clean up the cities that they visit
            controller.activeOnVisit = true;
            controller.cityInteractableObjectType = CityInteractableObjectType.MAINTENANCE_ROAD;

            // the effects when the player has cleaned the road
            controller.endFeedback = spot.AddFeedbackEffects(new ParticlesFeedback(spot, cleanEffect),
                new ParticlesFeedback(spot, ParticleStyle.Dust), new AudioFeedback(AudioList.CLEANING_REVEAL));
        });
        spot.Add<RoadMaintenanceCityObjController>(controller =>
        {
            controller.cityObjController = trash;
            controller.roadMaintenanceCamera = camera;
        });
    }

    /// <summary>Builds the camera that shows a place for trash from close by.</summary>
    /// <param name="runsNorth">Whether the street runs north, and not east.</param>
    static VirtualCamera BuildCamera(SceneObject spot, bool runsNorth)
    {
        const float Distance = 17;

        // looks down and along the street, because buildings would hide the view from other directions
        var viewDirection = runsNorth ? new Vector3(-0.16f, -0.62f, -0.77f) : new Vector3(0.77f, -0.62f, -0.16f);
        // raises the camera, so that the trash lies lower on the screen and the page's title doesn't cover it
        var lift = new Vector3(0, 1.4f, 0);
        var closeUp = new SceneObject("close-up", spot)
        {
            Position = spot.Position - viewDirection * Distance + lift,
            Rotation = Maths.DirectionToRotation(viewDirection),
        };
        closeUp.SetActive(false);
        return closeUp.Add<VirtualCamera>(static camera => camera.Priority = 10);
    }

    /// <summary>A place for trash on a street beside a block.</summary>
    /// <param name="Column">Column of the block.</param>
    /// <param name="Row">Row of the block.</param>
    /// <param name="IsEastOfBlock">True for the street east of the block, false for the one south of it.</param>
    /// <param name="DistanceAlongStreet">Distance from the block's middle, in metres.</param>
    readonly record struct TrashSpot(int Column, int Row, bool IsEastOfBlock, float DistanceAlongStreet);
}
