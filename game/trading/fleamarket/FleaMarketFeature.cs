using Vantor.FleaMarket;

namespace Vantor;

/// <summary>The flea market, where the player trades with characters for items and materials.</summary>
public sealed class FleaMarketFeature : IFeature
{
    public void AddTo(World world)
    {
        Rooms.Add(world, BuildingType.FLEAMARKET, FleaMarketRoom.Light, FleaMarketRoom.Build, FleaMarketBuildingMenu.Build);
        ScenePages.Add(world, new(FleaMarketSlot.DiscardPopupName, static canvas =>
            canvas.ConfirmationPopup(FleaMarketSlot.DiscardPopupName, Texts.FleaMarket, "discard",
                static () => World.Current.Scenes.Find<FleaMarketSlot>()?.OnDiscardOffer().Forget())) { IsPopup = true });
        world.GetSingleton<PreloadScriptablesController.PreloadPlan>().Endpoints
            .Add(new(DataContainers.Get<RuntimeFleaMarketScriptable>(), EndpointType.GetFleaMarketFair, $"{BuildingType.FLEAMARKET}"));
    }
}
