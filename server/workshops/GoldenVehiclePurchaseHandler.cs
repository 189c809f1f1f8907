namespace Vantor.Server;

/// <summary>Sells a golden look for a vehicle in an assembly hall. If the vehicle is gone when the payment arrives, the next one in that hall becomes
/// golden.</summary>
public sealed class GoldenVehiclePurchaseHandler : PurchaseHandler
{
    static AssembleGoldenSkinData? FindOffer(string gameProductId, Settings settings) =>
        Array.Find(settings.Get<SettingsBuffsScriptable>().Data.assembleGoldenSkinOffer.goldenSkinDataList, one => one.gameProductId == gameProductId);

    static AssemblyHallState? FindHall(Player player, FrameType frameType, Settings settings)
    {
        var hall = player.Get<AssemblyHallsRecord>().places.Find(hall => hall.kind == frameType && hall.slots.Count > 0);
        hall?.slots.ForEach(slot => slot.AdjustItemReference(settings.Get<DatabaseItemsScriptable>()));
        return hall;
    }

    public override bool CanHandle(ProductData product, Settings settings) => FindOffer(product.gameProductId, settings) is not null;

    public override bool CanBuy(Player player, ProductData product, Settings settings, DateTime now) =>
        FindOffer(product.gameProductId, settings) is { isActive: true, assembleType: var kind }
        && !PlayMoneyPaymentService.HasUndeliveredOrder(player, product)
        && FindHall(player, kind, settings)?.slots.Exists(static slot => slot.CanBuyGoldenSkin) == true;

    public override IEnumerable<RewardValueDataWithString> DeliverPurchase(Player player, SendPurchaseRequest request, Settings settings, DateTime now)
    {
        FindHall(player, FindOffer(request.gameProductId, settings)!.assembleType, settings)!.MakeVehicleGolden(request.buildingInfo?.slotNumber ?? 0);
        return [];
    }
}
