namespace Vantor;

/// <summary>The global market, where players trade items with each other.</summary>
public sealed class GlobalMarketFeature : IFeature
{
    public void AddTo(World world)
    {
        RoomRegistry.RegisterRoom(world, BuildingType.GLOBALMARKET, GlobalMarketRoom.RoomLighting, GlobalMarketRoom.Build, GlobalMarketBuildingMenu.Build);
        world.GetSingleton<PreloadScriptablesController.PreloadPlan>().DataToPreload
            .Add(new(GameData.Get<RuntimeGlobalMarketScriptable>(), EndpointType.GetMarketNegotiations, $"{BuildingType.GLOBALMARKET}"));
    }
}
