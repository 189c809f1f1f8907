namespace Vantor;

/// <summary>The dumpster: a yard with six bins.</summary>
public sealed class DumpsterFeature : IFeature
{
    public const string Texts = "Vantor4DumpsterLocalization";

    public void AddTo(World world)
    {
        Rooms.Add(world, BuildingType.DUMPSTER, YardRoom.Light, YardRoom.Build, DumpsterBuildingMenu.Build);
        world.Slot<PreloadScriptablesController.Plan>().Endpoints.Add(new(Containers.Get<RuntimeDumpsterScriptable>(), EndpointType.GetPlayerDumpster, $"{BuildingType.DUMPSTER}"));
    }
}
