namespace Vantor.Assemble;

/// <summary>Registers the garage, the hangar and the boatyard, in which vehicles are built.</summary>
public sealed class VehicleHallsFeature : IFeature
{
    public void AddTo(World world)
    {
        // the variant is the end of the building's name, such as "assemble_aircraft"
        AddHall(FrameType.VEHICLE, variant: "");
        AddHall(FrameType.AIRCRAFT, variant: "aircraft");
        AddHall(FrameType.WATERCRAFT, variant: "watercraft");

        void AddHall(FrameType frameType, string variant)
        {
            RoomRegistry.RegisterRoom(world, BuildingType.ASSEMBLE, VehicleHallRoom.GetLighting(frameType),
                home => VehicleHallRoom.Build(home, frameType), AssembleBuildingMenu.Build, variant);

            // loads the hall's data while the game starts
            var hall = RuntimeAssembleScriptable.GetHall(frameType);
            var preloadPlan = world.GetSingleton<PreloadScriptablesController.PreloadPlan>();
            preloadPlan.DataToPreload.Add(new(hall, EndpointType.GetAssembleInfo, hall.GetFeatureName()));
        }
    }
}
