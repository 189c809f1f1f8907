using Vantor.FleaMarket;

namespace Vantor;

/// <summary>The flea market, where the player trades with characters for items and materials.</summary>
public sealed class FleaMarketFeature : IFeature
{
    public void AddTo(World world)
    {
        RoomRegistry.RegisterRoom(world, BuildingType.FLEAMARKET, FleaMarketRoom.RoomLighting, FleaMarketRoom.Build, FleaMarketBuildingMenu.Build);
        ScenePages.AddPage(world, new(FleaMarketSlot.DiscardOfferPopupName, static canvas =>
            canvas.AddConfirmationPopup(FleaMarketSlot.DiscardOfferPopupName, TextTables.FleaMarket, "discard",
                static () => World.Current.Scenes.Find<FleaMarketSlot>()?.OnDiscardOffer().Forget()))
        {
            IsPopup = true,
        });
        world.GetSingleton<PreloadScriptablesController.PreloadPlan>().DataToPreload
            .Add(new(GameData.Get<RuntimeFleaMarketScriptable>(), EndpointType.GetFleaMarketFair, $"{BuildingType.FLEAMARKET}"));
    }
}
