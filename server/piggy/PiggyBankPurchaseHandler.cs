namespace Vantor.Server;

/// <summary>Sells the gems in the piggy bank. Their number is fixed when the player pays, even if the purchase is delivered much later.</summary>
public sealed class PiggyBankPurchaseHandler : PurchaseHandler
{
    static SettingsPiggyBankData GetRules(Settings settings) => settings.Get<SettingsPiggyBankScriptable>().Data;

    public override bool CanHandle(ProductData product, Settings settings) =>
        GetRules(settings).piggyBankConfig.Exists(kind => kind.gameProductId == product.gameProductId);

    public override bool CanBuy(Player player, ProductData product, Settings settings, DateTime now) =>
        player.Wallet.piggyBank is var pig && (GetRules(settings).GetState(pig, now) != PiggyBankState.GONE
            || GetRules(settings).GetState(pig, now - OfferGracePeriod.Duration) == PiggyBankState.RUNNING)
        && GetRules(settings).FindConfig(pig) is { } kind && kind.gameProductId == product.gameProductId && pig.currentAmount >= kind.MinAmountToBuy;

    public override ProductData FinalizePaidProduct(Player player, ProductData product, DateTime now)
    {
        var paid = GameJson.Deserialize<ProductData>(GameJson.Serialize(product))!;
        paid.rewards = [new() { rewardType = EnumType.CURRENCY, rewardSubType = nameof(CurrencyType.HC), value = player.Wallet.piggyBank.currentAmount }];
        player.EndCurrentPiggyBank(now, static pig => pig.bought = true);
        return paid;
    }

    public override IEnumerable<RewardValueDataWithString> DeliverPurchase(Player player, SendPurchaseRequest request, Settings settings, DateTime now) => [];
}
