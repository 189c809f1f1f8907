using Vantor.FleaMarket;

namespace Vantor;

/// <summary>The flea market, where the player trades with characters for items and materials.</summary>
public sealed class FleaMarketFeature : IFeature
{
    public void AddTo(World world)
    {
        RoomRegistry.RegisterRoom(world, BuildingType.FLEAMARKET, FleaMarketRoom.RoomLighting, FleaMarketRoom.Build, FleaMarketBuildingMenu.Build);
        ScenePages.AddPage(world, new(FleaMarketSlot.DiscardOfferPopupName, BuildDiscardPopup) { IsPopup = true });
        world.GetSingleton<PreloadScriptablesController.PreloadPlan>().DataToPreload
            .Add(new(GameData.Get<RuntimeFleaMarketScriptable>(), EndpointType.GetFleaMarketFair, $"{BuildingType.FLEAMARKET}"));
    }

    /// <summary>Builds the popup that asks for confirmation before the player discards a seller's offer.</summary>
    static UIPage BuildDiscardPopup(SceneObject canvas) =>
        canvas.AddConfirmationPopup(FleaMarketSlot.DiscardOfferPopupName, TextTables.FleaMarket, textKey: "discard", DiscardSelectedOffer,
            getPicture: GetPictureOfSelectedSeller);

    static Picture? GetPictureOfSelectedSeller()
    {
        var seller = World.Current.Scenes.Find<FleaMarketSlot>()?.characterType;
        return seller is null ? null : Icons.GetModelPicture($"character_{seller}-thoughtful-half".ToLowerInvariant());
    }

    static void DiscardSelectedOffer() => World.Current.Scenes.Find<FleaMarketSlot>()?.OnDiscardOffer().Forget();
}
