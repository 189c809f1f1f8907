namespace Vantor;

/// <summary>The dumpster, where the player opens bins for rewards.</summary>
public sealed class DumpsterFeature : IFeature
{
    public const string Texts = "Vantor4DumpsterLocalization";

    public void AddTo(World world)
    {
        Rooms.Add(world, BuildingType.DUMPSTER, YardRoom.Light, YardRoom.Build, DumpsterBuildingMenu.Build);
        world.Slot<PreloadScriptablesController.Plan>().Endpoints.Add(new(Containers.Get<RuntimeDumpsterScriptable>(), EndpointType.GetPlayerDumpster, $"{BuildingType.DUMPSTER}"));
    }
}
