using Vantor.FleaMarket;

namespace Vantor;

/// <summary>The flea market: seven stalls at sunrise.</summary>
public sealed class FleaMarketFeature : IFeature
{
    public void AddTo(World world)
    {
        Rooms.Add(world, BuildingType.FLEAMARKET, LaneRoom.Light, LaneRoom.Build, FleaMarketBuildingMenu.Build);
        world.Slot<PreloadScriptablesController.Plan>().Endpoints.Add(new(Containers.Get<RuntimeFleaMarketScriptable>(), EndpointType.GetFleaMarketFair, $"{BuildingType.FLEAMARKET}"));
    }
}
