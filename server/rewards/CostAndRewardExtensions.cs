namespace Vantor.Server;

/// <summary>Takes prices from players and gives them rewards.</summary>
public static class CostAndRewardExtensions
{
    extension(Player player)
    {
        /// <summary>Takes a price from the player. Throws <see cref="ApiException"/> if the player can't pay it.</summary>
        public void PayCosts(IReadOnlyList<CostData> costs)
        {
            // a tutorial can make one payment free
            if (player.IsNextPaymentFree && costs.Count > 0)
            {
                player.IsNextPaymentFree = false;
                return;
            }

            foreach (var cost in costs)
            {
                ApiException.ThrowUnless(player.Wallet.CheckCost(cost), $"The player can't pay {cost.price} {cost.currencySubType}");
                ApiException.ThrowUnless(cost.currencySubType != CurrencyType.AD_WATCH, "No ad is offered here");
                if (cost.currencySubType != CurrencyType.FREE)
                    GetWalletAmount(player.Wallet, cost.currencySubType) -= cost.price;
            }
        }

        /// <summary>Takes a price from the player. Gems replace missing coins and materials.</summary>
        /// <param name="reservedCoins">The coins that can't be used, because the player still has to pay with them for storage units won in an auction.</param>
        /// <returns>The number of gems that were taken instead of coins and materials.</returns>
        public int PayCostsAndCoverMissingWithGems(IReadOnlyList<CostData> costs, EconomyConfigData economy, int reservedCoins)
        {
            // while coins are reserved, the wallet counts them as missing
            var wallet = player.Wallet;
            wallet.reservedSC = Math.Clamp(reservedCoins, 0, wallet.Coins);
            try
            {
                return player.PayAvailablePartAndReplaceRestWithGems(costs, economy);
            }
            finally
            {
                wallet.reservedSC = 0;
            }
        }

        int PayAvailablePartAndReplaceRestWithGems(IReadOnlyList<CostData> costs, EconomyConfigData economy)
        {
            var gemsForMissingPart = player.Wallet.GetMissingMaterialsAndScPrice(economy, costs, player.Status.level);
            player.PayCosts([Currencies.CreateCost(CurrencyType.HC, gemsForMissingPart)]);

            var otherCosts = costs.Select(cost => CanReplaceWithGems(cost) ? GetPartWithoutGems(player.Wallet, cost) : cost);
            player.PayCosts([.. otherCosts]);
            return gemsForMissingPart;
        }

        public void GiveRewards(IEnumerable<RewardValueData> rewards, Settings settings, DateTime now) =>
            player.GiveRewards(rewards.Select(static reward => reward.GetRewardValueDataWithString()), settings, now);

        /// <summary>Gives the rewards. Unknown types of rewards are skipped and reported on the standard error output.</summary>
        public void GiveRewards(IEnumerable<RewardValueDataWithString> rewards, Settings settings, DateTime now)
        {
            foreach (var reward in rewards)
            {
                var handler = RewardHandler.FindHandler(reward);
                if (handler is null)
                    Console.Error.WriteLine($"Nobody gives {reward.rewardType} {reward.rewardSubType} yet");
                else
                    handler.GiveReward(player, reward, settings, now);
            }
        }

        /// <summary>Adds a currency or a material to the player's wallet. Amounts above the limit of the wallet are lost.</summary>
        public void AddToWallet(CurrencyType currency, int value)
        {
            ref var amount = ref GetWalletAmount(player.Wallet, currency);
            var newAmount = (long)amount + value;
            amount = (int)Math.Min(PlayerWalletData.MaxAmount, newAmount);
        }
    }

    static bool CanReplaceWithGems(CostData cost) => cost.currencyType == EnumType.MATERIAL || cost.currencySubType == CurrencyType.SC;

    /// <summary>Returns the part of a price that the player can pay without gems.</summary>
    static CostData GetPartWithoutGems(PlayerWalletData wallet, CostData cost)
    {
        var usableAmount = wallet.GetAmountCost(cost.currencyType, cost.currencySubType);

        // the player needs the reserved coins for an auction
        if (cost.currencySubType == CurrencyType.SC)
            usableAmount -= wallet.reservedSC;

        var affordableCost = cost.Clone();
        affordableCost.price = Math.Min(cost.price, usableAmount);
        return affordableCost;
    }

    /// <summary>Returns whether the player's wallet holds this currency or material. Experience and others are stored elsewhere.</summary>
    public static bool IsWalletCurrency(CurrencyType currency) =>
        currency is CurrencyType.SC or CurrencyType.HC or CurrencyType.ENERGY or CurrencyType.BUS_TICKET or CurrencyType.SOCIAL_COIN
            or CurrencyType.POWER_UP_KICK or CurrencyType.POWER_UP_CALCULATOR or CurrencyType.POWER_UP_WALLET
        || Currencies.Materials.Contains(currency);

    /// <summary>Returns a reference to the field of the wallet that holds this currency or material, so that the caller can change it.</summary>
    static ref int GetWalletAmount(PlayerWalletData wallet, CurrencyType currency)
    {
        switch (currency)
        {
            case CurrencyType.SC: return ref wallet.sc;
            case CurrencyType.HC: return ref wallet.hc;
            case CurrencyType.ENERGY: return ref wallet.energy;
            case CurrencyType.BUS_TICKET: return ref wallet.busTicket;
            case CurrencyType.SOCIAL_COIN: return ref wallet.socialCoin;
            case CurrencyType.POWER_UP_KICK: return ref wallet.powerUpKick;
            case CurrencyType.POWER_UP_CALCULATOR: return ref wallet.powerUpCalculator;
            case CurrencyType.POWER_UP_WALLET: return ref wallet.powerUpWallet;
            default:
                var material = wallet.materialsWallet.materialsData.Find(entry => entry.currencyType == currency)
                    ?? throw new InvalidOperationException($"The wallet has no place for {currency}");
                return ref material.value;
        }
    }
}
