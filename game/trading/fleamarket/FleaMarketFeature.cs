using Vantor.FleaMarket;

namespace Vantor;

/// <summary>The flea market, where the player trades with characters for items and materials.</summary>
public sealed class FleaMarketFeature : IFeature
{
    public void AddTo(World world)
    {
        Rooms.Add(world, BuildingType.FLEAMARKET, LaneRoom.Light, LaneRoom.Build, FleaMarketBuildingMenu.Build);
        ScenePages.Add(world, new(FleaMarketSlot.DiscardQuestion, static canvas =>
            canvas.Question(FleaMarketSlot.DiscardQuestion, Texts.FleaMarket, "discard", static () => World.Current.Scenes.Find<FleaMarketSlot>()?.OnDiscardOffer().Forget())) { IsPopup = true });
        world.Slot<PreloadScriptablesController.Plan>().Endpoints.Add(new(Containers.Get<RuntimeFleaMarketScriptable>(), EndpointType.GetFleaMarketFair, $"{BuildingType.FLEAMARKET}"));
    }
}
