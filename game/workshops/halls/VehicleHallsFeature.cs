namespace Vantor.Assemble;

/// <summary>Registers the garage, the hangar and the boatyard, in which vehicles are built.</summary>
public sealed class VehicleHallsFeature : IFeature
{
    public void AddTo(World world)
    {
        AddHall(world, FrameType.VEHICLE, buildingVariant: "");
        AddHall(world, FrameType.AIRCRAFT, buildingVariant: "aircraft");
        AddHall(world, FrameType.WATERCRAFT, buildingVariant: "watercraft");
    }

    /// <summary>Registers the room and the page of one hall, and lets the game load its data in advance.</summary>
    /// <param name="buildingVariant">The end of the building's name, such as "aircraft" for "assemble_aircraft".</param>
    static void AddHall(World world, FrameType vehicleType, string buildingVariant)
    {
        RoomRegistry.RegisterRoom(world, BuildingType.ASSEMBLE, VehicleHallRoom.GetLighting(vehicleType),
            parent => VehicleHallRoom.Build(parent, vehicleType), AssembleBuildingMenu.Build, buildingVariant);

        var hall = RuntimeAssembleScriptable.GetHall(vehicleType);
        var preloadPlan = world.GetSingleton<PreloadScriptablesController.PreloadPlan>();
        preloadPlan.DataToPreload.Add(new(hall, EndpointType.GetAssembleInfo, hall.GetFeatureName()));
    }
}
