namespace Vantor;

/// <summary>The global market, where players trade items with each other.</summary>
public sealed class GlobalMarketFeature : IFeature
{
    public void AddTo(World world)
    {
        Rooms.Add(world, BuildingType.GLOBALMARKET, MailHall.Light, MailHall.Build, GlobalMarketBuildingMenu.Build);
        world.Slot<PreloadScriptablesController.Plan>().Endpoints.Add(new(Containers.Get<RuntimeGlobalMarketScriptable>(), EndpointType.GetMarketNegotiations, $"{BuildingType.GLOBALMARKET}"));
    }
}
