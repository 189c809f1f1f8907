namespace Vantor;

/// <summary>The market hall, where the player deals with the whole world.</summary>
public sealed class GlobalMarketFeature : IFeature
{
    public void AddTo(World world)
    {
        Rooms.Add(world, BuildingType.GLOBALMARKET, MailHall.Light, MailHall.Build, GlobalMarketBuildingMenu.Build);
        world.Slot<PreloadScriptablesController.Plan>().Endpoints.Add(new(Containers.Get<RuntimeGlobalMarketScriptable>(), EndpointType.GetMarketNegotiations, $"{BuildingType.GLOBALMARKET}"));
    }
}
