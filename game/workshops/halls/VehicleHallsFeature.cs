namespace Vantor.Assemble;

/// <summary>Registers the garage, the hangar and the boatyard, in which vehicles are built.</summary>
public sealed class VehicleHallsFeature : IFeature
{
    public void AddTo(World world)
    {
        Add(FrameType.VEHICLE, "");
        Add(FrameType.AIRCRAFT, "aircraft");
        Add(FrameType.WATERCRAFT, "watercraft");

        void Add(FrameType frameType, string variant)
        {
            RoomRegistry.RegisterRoom(world, BuildingType.ASSEMBLE, VehicleHallRoom.GetLighting(frameType),
                home => VehicleHallRoom.Build(home, frameType), AssembleBuildingMenu.Build, variant);
            var hall = RuntimeAssembleScriptable.GetHall(frameType);
            world.GetSingleton<PreloadScriptablesController.PreloadPlan>().DataToPreload
                .Add(new(hall, EndpointType.GetAssembleInfo, hall.GetFeatureName()));
        }
    }
}
