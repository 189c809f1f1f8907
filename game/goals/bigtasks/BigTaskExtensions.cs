namespace Vantor.RuntimeData;

/// <summary>Extension methods for the tasks that unlock Big 5 auctions.</summary>
public static class BigTaskExtensions
{
    extension(BigTaskData task)
    {
        /// <summary>True until the player has seen the task.</summary>
        public bool IsNew() => PlayerPrefs.GetBool(string.Format(BigTaskData.BIG_TASK_IS_NEW, task.id), true);

        public void MarkIsNew(bool enable) => PlayerPrefs.SetBool(string.Format(BigTaskData.BIG_TASK_IS_NEW, task.id), enable);
    }

    extension(PlayerAuctionsBigTasksData record)
    {
        /// <summary>Returns the task to show first: one whose reward can be collected, otherwise the first task that isn't collected yet.</summary>
        public (AuctionBigTasksData? Set, BigTaskData? Task) GetNextBigTask()
        {
            var all = record.info.SelectMany(static set => set.bigTasks, static (set, task) => (set, task)).ToArray();
            return Array.Find(all, static one => one.task.CanCollect()) is { task: not null } ready ? ready
                : Array.Find(all, static one => !one.task.collected);
        }

        /// <summary>True if the player's level allows at least one Big 5 auction.</summary>
        public bool IsBigTasksUnlocked() => record.info.Exists(static set =>
            DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(set.gameplayPinId) is { enableOnMap: true });

        public void CheckChanges(PlayerAuctionsBigTasksData received)
        {
            foreach (var held in record.info)
                if (received.GetPinAuctionBigTasksData(held.gameplayPinId) is { } newer)
                    // the last set keeps its order after its tasks are done, but its list of tasks is then empty
                    if (newer.auctionOrder == held.auctionOrder && (newer.bigTasks.Length > 0 || held.bigTasks.Length == 0))
                        foreach (var task in held.bigTasks)
                            Check(held.gameplayPinId, newer, task);
                    else
                    {
                        foreach (var task in newer.bigTasks.Where(static task => task.IsCompleted()))
                            Send(new OnBigTaskCompleted(held.gameplayPinId, newer.bigTasksId, task));
                        Send(new OnBigTaskAdvanceOrder(held.gameplayPinId, newer));
                    }
        }

        public void UpdateValues(PlayerAuctionsBigTasksData received)
        {
            foreach (var newer in received.info)
                if (record.info.FindIndex(held => held.gameplayPinId == newer.gameplayPinId) is >= 0 and var place)
                    record.info[place] = newer;
                else
                {
                    record.info.Add(newer);
                    Send(new OnBigTaskAdvanceOrder(newer.gameplayPinId, newer));
                }
            Send(new OnBigTasksChange());
        }
    }

    static void Check(string pinId, AuctionBigTasksData newer, BigTaskData held)
    {
        if (Array.Find(newer.bigTasks, task => task.id == held.id) is not { } task)
            return;
        if (task.progress != held.progress)
        {
            if (task.IsCompleted())
                Send(new OnBigTaskCompleted(pinId, newer.bigTasksId, task));
            Send(new TriggerToastNotification(new BigTasksToastNotificationData(newer.bigTasksId, task, held.progress)));
        }
        if (task.collected != held.collected)
            Send(new OnBigTaskCollected(pinId, task.id));
    }
}
