namespace Vantor.Server;

/// <summary>Lets whoever plays near the end of the game find what comes by itself: a purchase that took long, and a gift of two parts.</summary>
public sealed class StorePreparation : IPreparation
{
    public void Prepare(Player player, SampleProgress progress, Settings settings, DateTime now)
    {
        if (progress != SampleProgress.Full || settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID("hc_pack_1") is not { } product)
            return;
        player.Get<PracticeCard.Account>().orders.Add(new()
        {
            receipt = $"{player.Id}-{NewPlayers.NewId()}",
            storeProductId = product.pricing.storeProductId!,
            gameProductId = product.gameProductId,
            product = product,
            paid = now,
        });
        player.Get<SupportGifts>().gifts =
        [
            new() { rewardsData = [new() { rewardType = EnumType.CURRENCY, rewardSubType = nameof(CurrencyType.ENERGY), value = 20 }, new() { rewardType = EnumType.CURRENCY, rewardSubType = nameof(CurrencyType.BUS_TICKET), value = 2 }] },
            new() { messageId = "refund_thanks_message", rewardsData = [new() { rewardType = EnumType.MATERIAL, rewardSubType = nameof(CurrencyType.TOOL), value = 6 }] },
        ];
    }
}
