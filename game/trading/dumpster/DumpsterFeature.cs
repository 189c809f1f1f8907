namespace Vantor;

/// <summary>The dumpster, where the player opens bins for rewards.</summary>
public sealed class DumpsterFeature : IFeature
{
    public const string Texts = "Vantor4DumpsterLocalization";

    public void AddTo(World world)
    {
        Rooms.Add(world, BuildingType.DUMPSTER, DumpsterRoom.Light, DumpsterRoom.Build, DumpsterBuildingMenu.Build);
        world.GetSingleton<PreloadScriptablesController.PreloadPlan>().Endpoints
            .Add(new(DataContainers.Get<RuntimeDumpsterScriptable>(), EndpointType.GetPlayerDumpster, $"{BuildingType.DUMPSTER}"));
    }
}
