namespace Vantor.Server;

/// <summary>Sells a golden look for a vehicle in a vehicle hall. If the vehicle is gone when the payment arrives, the next one in that hall becomes
/// golden.</summary>
public sealed class GoldenVehiclePurchaseHandler : PurchaseHandler
{
    static AssembleGoldenSkinData? FindOffer(string gameProductId, Settings settings)
    {
        var offers = settings.Get<SettingsBuffsScriptable>().Data.assembleGoldenSkinOffer.goldenSkinDataList;
        return Array.Find(offers, offer => offer.gameProductId == gameProductId);
    }

    /// <summary>Returns the player's vehicle hall for this type of vehicle; null if the player has never entered it.</summary>
    static VehicleHallState? FindHall(Player player, FrameType vehicleType, Settings settings)
    {
        // a hall gets its slots when the player enters it
        var hall = player.Get<VehicleHallsRecord>().places.Find(hall => hall.kind == vehicleType && hall.slots.Count > 0);
        hall?.LinkItemsToSettings(settings.Get<DatabaseItemsScriptable>());
        return hall;
    }

    public override bool CanHandle(ProductData product, Settings settings) => FindOffer(product.gameProductId, settings) is not null;

    public override bool CanBuy(Player player, ProductData product, Settings settings, DateTime now)
    {
        var offer = FindOffer(product.gameProductId, settings);
        if (offer is not { isActive: true })
            return false;

        // the player has already paid for a golden vehicle, which isn't delivered yet
        if (PlayMoneyPaymentService.HasUndeliveredOrder(player, product))
            return false;

        var hall = FindHall(player, offer.assembleType, settings);
        return hall is not null && hall.slots.Exists(static slot => slot.CanBuyGoldenSkin);
    }

    public override IEnumerable<RewardValueDataWithString> DeliverPurchase(Player player, SendPurchaseRequest request, Settings settings, DateTime now)
    {
        var offer = FindOffer(request.gameProductId, settings)!;
        var hall = FindHall(player, offer.assembleType, settings)!;
        hall.MakeVehicleGolden(request.buildingInfo?.slotNumber ?? 0);
        return [];
    }
}
