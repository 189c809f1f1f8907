namespace Vantor.Server;

/// <summary>Sells the gems in the piggy bank. Their number is fixed when the player pays, even if the purchase is delivered much later.</summary>
public sealed class PiggyBankPurchaseHandler : PurchaseHandler
{
    static SettingsPiggyBankData GetRules(Settings settings) => settings.Get<SettingsPiggyBankScriptable>().Data;

    public override bool CanHandle(ProductData product, Settings settings) =>
        GetRules(settings).piggyBankConfig.Exists(config => config.gameProductId == product.gameProductId);

    public override bool CanBuy(Player player, ProductData product, Settings settings, DateTime now)
    {
        var rules = GetRules(settings);
        var piggyBank = player.Wallet.piggyBank;
        var config = rules.FindConfig(piggyBank);
        if (config?.gameProductId != product.gameProductId)
            return false;

        // the player may have started to pay just before the piggy bank disappeared
        var isAvailable = rules.GetState(piggyBank, now) != PiggyBankState.GONE;
        var wasJustAvailable = rules.GetState(piggyBank, now - OfferGracePeriod.Duration) == PiggyBankState.RUNNING;
        return (isAvailable || wasJustAvailable) && piggyBank.currentAmount >= config.MinAmountToBuy;
    }

    public override ProductData FinalizePaidProduct(Player player, ProductData product, DateTime now)
    {
        // changes a copy, because the product itself belongs to the settings
        var paidProduct = GameJson.Deserialize<ProductData>(GameJson.Serialize(product))!;
        var gems = player.Wallet.piggyBank.currentAmount;
        paidProduct.rewards = [new() { rewardType = EnumType.CURRENCY, rewardSubType = nameof(CurrencyType.HC), value = gems }];
        player.EndCurrentPiggyBank(isBought: true, now);
        return paidProduct;
    }

    public override IEnumerable<RewardValueDataWithString> DeliverPurchase(Player player, SendPurchaseRequest request, Settings settings, DateTime now) => [];
}
