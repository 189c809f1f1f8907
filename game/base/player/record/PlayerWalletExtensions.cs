namespace Vantor.RuntimeData;

/// <summary>Changes the player's wallet, and sends events about the changes.</summary>
public static class PlayerWalletExtensions
{
    extension(PlayerWalletData wallet)
    {
        /// <summary>Shows the player all amounts that a server response changes. Called just before the response is applied.</summary>
        public void CheckChanges(PlayerWalletData newWallet)
        {
            var changes = wallet.GetChangesTo(newWallet);

            var piggyBankChange = newWallet.piggyBank.currentAmount - wallet.piggyBank.currentAmount;
            if (piggyBankChange != 0)
            {
                // this event tells the piggy bank's icon to show the value of lastVariation
                GameData.Get<PiggyBankFeedbackTrack>().lastVariation = piggyBankChange;
                Send(new TriggerPiggyBankFeedback());
            }

            BalanceDisplayNotifier.ShowChangesNextFrame(changes);
        }

        /// <summary>Applies the wallet from the server.</summary>
        /// <param name="triggerEvent">False sends no events about the new wallet.</param>
        public void UpdateValues(PlayerWalletData newWallet, bool triggerEvent = true)
        {
            if (triggerEvent)
                Send(new WillUpdateWallet(wallet, newWallet));
            wallet.CopyValues(newWallet);
            if (triggerEvent)
                Send(new OnWalletUpdated());
        }

        /// <summary>Adds or subtracts coins although the server hasn't confirmed this change yet.</summary>
        /// <param name="doFeedback">False updates the displays without an animation.</param>
        /// <param name="doCheck">False doesn't update the displays at all.</param>
        public void AddTemporarySC(int amount, bool doFeedback = true, bool doCheck = true)
        {
            if (doCheck && amount != 0)
                BalanceDisplayNotifier.ShowChangesNextFrame([CreateChange(CurrencyType.SC, amount)], doFeedback);
            wallet.Coins += amount;
            wallet.tempSC += amount;
        }

        /// <summary>Adds or subtracts gems although the server hasn't confirmed this change yet.</summary>
        public void AddTemporaryHC(int amount)
        {
            if (amount != 0)
                BalanceDisplayNotifier.ShowChangesNextFrame([CreateChange(CurrencyType.HC, amount)]);
            wallet.Gems += amount;
            wallet.tempHC += amount;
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
        /// <param name="doFeedbackReward">True shows the energy as a gain.</param>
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
            Send(new TriggerGameUpdateUpdatableValueEvent(CreateChange(type, amount)));
    }

    static RewardValueData CreateChange(CurrencyType type, int amount) => new() { rewardType = EnumType.CURRENCY, rewardSubType = type, value = amount };
}
