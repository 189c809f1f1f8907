namespace Vantor.Assemble;

/// <summary>Registers the garage, the hangar and the boatyard, in which vehicles are built.</summary>
public sealed class HallsFeature : IFeature
{
    public void AddTo(World world)
    {
        Add(FrameType.VEHICLE, "");
        Add(FrameType.AIRCRAFT, "aircraft");
        Add(FrameType.WATERCRAFT, "watercraft");

        void Add(FrameType kind, string variant)
        {
            Rooms.Add(world, BuildingType.ASSEMBLE, HallRoom.GetLight(kind), home => HallRoom.Build(home, kind), AssembleBuildingMenu.Build, variant);
            var hall = RuntimeAssembleScriptable.GetHall(kind);
            world.GetSingleton<PreloadScriptablesController.PreloadPlan>().Endpoints.Add(new(hall, EndpointType.GetAssembleInfo, hall.GetFeatureName()));
        }
    }
}
