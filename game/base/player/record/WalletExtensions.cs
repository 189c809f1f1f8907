namespace Vantor.RuntimeData;

/// <summary>What the client lets a wallet do beyond its arithmetic: tell others.</summary>
public static class WalletExtensions
{
    extension(PlayerWalletData wallet)
    {
        /// <summary>Announces what an answer changes; the answer is applied right after.</summary>
        public void CheckChanges(PlayerWalletData newWallet)
        {
            var changes = wallet.FindChanges(newWallet);
            if (newWallet.piggyBank.currentAmount != wallet.piggyBank.currentAmount)
            {
                Containers.Get<PiggyBankFeedbackTrack>().lastVariation = newWallet.piggyBank.currentAmount - wallet.piggyBank.currentAmount;
                Send(new TriggerPiggyBankFeedback());
            }
            Feedback.SendLater(changes);
        }

        /// <summary>Takes the server's wallet.</summary>
        public void UpdateValues(PlayerWalletData newWallet, bool triggerEvent = true)
        {
            if (triggerEvent)
                Send(new WillUpdateWallet(wallet, newWallet));
            wallet.CopyValues(newWallet);
            if (triggerEvent)
                Send(new OnWalletUpdated());
        }

        /// <summary>Shows a gain or a spending before the server has confirmed it.</summary>
        public void AddTemporarySC(int amount, bool doFeedback = true, bool doCheck = true)
        {
            if (doCheck && amount != 0)
                Feedback.SendLater([Currency(CurrencyType.SC, amount)], doFeedback);
            (wallet.sc, wallet.tempSC) = (wallet.sc + amount, wallet.tempSC + amount);
        }

        public void AddTemporaryHC(int amount)
        {
            if (amount != 0)
                Feedback.SendLater([Currency(CurrencyType.HC, amount)]);
            (wallet.hc, wallet.tempHC) = (wallet.hc + amount, wallet.tempHC + amount);
        }

        /// <summary>The server has confirmed a temporary amount: it is the player's for good.</summary>
        public void ConfirmTemporary(CurrencyType currency, int amount)
        {
            if (currency == CurrencyType.SC)
                wallet.tempSC -= amount;
            else if (currency == CurrencyType.HC)
                wallet.tempHC -= amount;
        }

        /// <summary>Adds what was won by waiting.</summary>
        public void AddEnergy(int amount, bool doFeedbackReward)
        {
            if (doFeedbackReward)
                SendGain(CurrencyType.ENERGY, amount);
            wallet.energy += amount;
        }

        public void SetSC(int value)
        {
            SendGain(CurrencyType.SC, value - wallet.sc);
            wallet.sc = value;
        }

        public void SetHC(int value)
        {
            SendGain(CurrencyType.HC, value - wallet.hc);
            wallet.hc = value;
        }

        public void SetEnergy(int value)
        {
            SendGain(CurrencyType.ENERGY, value - wallet.energy);
            wallet.energy = value;
        }
    }

    /// <summary>Tells the displays of a gain before it is in place; a loss is no news.</summary>
    static void SendGain(CurrencyType type, int amount)
    {
        if (amount > 0)
            Send(new TriggerGameUpdateUpdatableValueEvent(Currency(type, amount)));
    }

    static RewardValueData Currency(CurrencyType type, int value) => new() { rewardType = EnumType.CURRENCY, rewardSubType = type, value = value };
}
