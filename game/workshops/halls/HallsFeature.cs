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
            Rooms.Add(world, BuildingType.ASSEMBLE, HallRoom.LightOf(kind), home => HallRoom.Build(home, kind), AssembleBuildingMenu.Build, variant);
            var hall = RuntimeAssembleScriptable.Of(kind);
            world.Slot<PreloadScriptablesController.Plan>().Endpoints.Add(new(hall, EndpointType.GetAssembleInfo, hall.GetFeatureName()));
        }
    }
}
