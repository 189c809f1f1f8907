namespace Vantor;

/// <summary>The dumpster, where the player opens bins for rewards.</summary>
public sealed class DumpsterFeature : IFeature
{
    public const string DumpsterTableName = "Vantor4DumpsterLocalization";

    public void AddTo(World world)
    {
        RoomRegistry.RegisterRoom(world, BuildingType.DUMPSTER, DumpsterRoom.RoomLighting, DumpsterRoom.Build, DumpsterBuildingMenu.Build);
        world.GetSingleton<PreloadScriptablesController.PreloadPlan>().DataToPreload
            .Add(new(GameData.Get<RuntimeDumpsterScriptable>(), EndpointType.GetPlayerDumpster, $"{BuildingType.DUMPSTER}"));
    }
}
