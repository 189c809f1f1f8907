namespace Vantor.RuntimeData;

/// <summary>Changes the player's wallet, and sends events about the changes.</summary>
public static class PlayerWalletExtensions
{
    extension(PlayerWalletData wallet)
    {
        /// <summary>Updates the displays of all amounts that a server response changes. Called just before the response is applied.</summary>
        public void CheckChanges(PlayerWalletData newWallet)
        {
            var changes = wallet.GetChangesTo(newWallet);
            if (newWallet.piggyBank.currentAmount != wallet.piggyBank.currentAmount)
            {
                GameData.Get<PiggyBankFeedbackTrack>().lastVariation = newWallet.piggyBank.currentAmount - wallet.piggyBank.currentAmount;
                Send(new TriggerPiggyBankFeedback());
            }

            BalanceDisplayNotifier.ShowChangesNextFrame(changes);
        }

        /// <summary>Applies the wallet from the server.</summary>
        public void UpdateValues(PlayerWalletData newWallet, bool triggerEvent = true)
        {
            if (triggerEvent)
                Send(new WillUpdateWallet(wallet, newWallet));
            wallet.CopyValues(newWallet);
            if (triggerEvent)
                Send(new OnWalletUpdated());
        }

        /// <summary>Adds or subtracts an amount that the server hasn't confirmed yet.</summary>
        public void AddTemporarySC(int amount, bool doFeedback = true, bool doCheck = true)
        {
            if (doCheck && amount != 0)
                BalanceDisplayNotifier.ShowChangesNextFrame([Currency(CurrencyType.SC, amount)], doFeedback);
            wallet.Coins = wallet.Coins + amount;
            wallet.tempSC = wallet.tempSC + amount;
        }

        public void AddTemporaryHC(int amount)
        {
            if (amount != 0)
                BalanceDisplayNotifier.ShowChangesNextFrame([Currency(CurrencyType.HC, amount)]);
            wallet.Gems = wallet.Gems + amount;
            wallet.tempHC = wallet.tempHC + amount;
        }

        /// <summary>Makes a temporary amount permanent when the server has confirmed it.</summary>
        public void MakeTemporaryAmountPermanent(CurrencyType currency, int amount)
        {
            if (currency == CurrencyType.SC)
                wallet.tempSC -= amount;
            else if (currency == CurrencyType.HC)
                wallet.tempHC -= amount;
        }

        /// <summary>Adds energy that has refilled over time.</summary>
        public void AddEnergy(int amount, bool doFeedbackReward)
        {
            if (doFeedbackReward)
                UpdateDisplaysOfGain(CurrencyType.ENERGY, amount);
            wallet.energy += amount;
        }

        public void SetSC(int value)
        {
            UpdateDisplaysOfGain(CurrencyType.SC, value - wallet.Coins);
            wallet.Coins = value;
        }

        public void SetHC(int value)
        {
            UpdateDisplaysOfGain(CurrencyType.HC, value - wallet.Gems);
            wallet.Gems = value;
        }

        public void SetEnergy(int value)
        {
            UpdateDisplaysOfGain(CurrencyType.ENERGY, value - wallet.energy);
            wallet.energy = value;
        }
    }

    /// <summary>
    /// Updates the displays of a currency that the player gains, just before the new balance is set. Does nothing if the balance doesn't increase.
    /// </summary>
    static void UpdateDisplaysOfGain(CurrencyType type, int amount)
    {
        if (amount > 0)
            Send(new TriggerGameUpdateUpdatableValueEvent(Currency(type, amount)));
    }

    static RewardValueData Currency(CurrencyType type, int value) => new() { rewardType = EnumType.CURRENCY, rewardSubType = type, value = value };
}
