namespace Vantor.RuntimeData;

/// <summary>Changes the player's status, and sends events about the changes.</summary>
public static class PlayerStatusExtensions
{
    extension(PlayerStatusData status)
    {
        /// <summary>Updates the displays of all amounts that a server response changes. Called just before the response is applied.</summary>
        public void CheckChanges(PlayerStatusData newStatus) =>
            BalanceDisplayNotifier.ShowChangesNextFrame(status.GetChangesTo(newStatus, GameData.Get<SettingsPlayerLevelScriptable>().Data));

        /// <summary>Applies the status from the server.</summary>
        /// <param name="triggerEvent">False sends no events about the new status.</param>
        public void UpdateValues(PlayerStatusData newStatus, bool triggerEvent = true)
        {
            if (triggerEvent)
                Send(new WillUpdateStatus(status, newStatus));
            status.CopyValues(newStatus);
            if (triggerEvent)
                Send(new OnStatusUpdated());
        }

        /// <summary>Adds experience that the server hasn't confirmed yet.</summary>
        public void AddTemporaryExperience(int amount)
        {
            if (amount == 0)
                return;

            var gain = new RewardValueData { rewardType = EnumType.STATUS, rewardSubType = CurrencyType.EXPERIENCE, value = amount };
            BalanceDisplayNotifier.ShowChangesNextFrame([gain]);
            status.experience += amount;
            status.tempExperience += amount; // the part that the server hasn't confirmed yet
        }

        /// <summary>Returns the name of the player's net-worth level.</summary>
        public string GetLocalizedNetworthLabel() => StringTables.Get(TextTables.NetworthLevels, $"networth_level{status.levelNetworth}");
    }
}
