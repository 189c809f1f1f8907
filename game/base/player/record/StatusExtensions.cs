namespace Vantor.RuntimeData;

/// <summary>What the client lets a status do beyond its arithmetic: tell others.</summary>
public static class StatusExtensions
{
    extension(PlayerStatusData status)
    {
        /// <summary>Announces what an answer changes; the answer is applied right after.</summary>
        public void CheckChanges(PlayerStatusData newStatus) => Feedback.SendLater(status.FindChanges(newStatus, Containers.Get<SettingsPlayerLevelScriptable>().Data));

        /// <summary>Takes the server's status.</summary>
        public void UpdateValues(PlayerStatusData newStatus, bool triggerEvent = true)
        {
            if (triggerEvent)
                Send(new WillUpdateStatus(status, newStatus));
            status.CopyValues(newStatus);
            if (triggerEvent)
                Send(new OnStatusUpdated());
        }

        /// <summary>Shows experience before the server has confirmed it.</summary>
        public void AddTemporaryExperience(int amount)
        {
            if (amount == 0)
                return;
            Feedback.SendLater([new RewardValueData { rewardType = EnumType.STATUS, rewardSubType = CurrencyType.EXPERIENCE, value = amount }]);
            (status.experience, status.tempExperience) = (status.experience + amount, status.tempExperience + amount);
        }

        public string GetLocalizedNetworthLabel() => StringTables.Get(Texts.NetworthLevels, $"networth_level{status.levelNetworth}");
    }
}
