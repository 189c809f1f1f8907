namespace Vantor.Server;

/// <summary>Makes a vehicle in an assembly hall golden. If it is gone when the payment arrives, the next one in that hall becomes golden.</summary>
public sealed class GoldenVehicle : ProductEffect
{
    static AssembleGoldenSkinData? Find(string gameProductId, Settings settings) =>
        Array.Find(settings.Get<SettingsBuffsScriptable>().Data.assembleGoldenSkinOffer.goldenSkinDataList, one => one.gameProductId == gameProductId);

    static AssemblyHall? FindHall(Player player, FrameType kind, Settings settings)
    {
        var hall = player.Get<PlayerAssemblyHalls>().places.Find(hall => hall.kind == kind && hall.slots.Count > 0);
        hall?.slots.ForEach(slot => slot.AdjustItemReference(settings.Get<DatabaseItemsScriptable>()));
        return hall;
    }

    public override bool BelongsTo(ProductData product, Settings settings) => Find(product.gameProductId, settings) is not null;

    public override bool CanHappen(Player player, ProductData product, Settings settings, DateTime now) =>
        Find(product.gameProductId, settings) is { isActive: true, assembleType: var kind } && !PracticeCard.IsOnItsWay(player, product)
        && FindHall(player, kind, settings)?.slots.Exists(static slot => slot.CanBeGolden) == true;

    public override IEnumerable<RewardValueDataWithString> Happen(Player player, SendPurchaseRequest request, Settings settings, DateTime now)
    {
        FindHall(player, Find(request.gameProductId, settings)!.assembleType, settings)!.Gild(request.buildingInfo?.slotNumber ?? 0);
        return [];
    }
}
