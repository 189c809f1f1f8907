namespace Vantor.RuntimeData;

/// <summary>Extension methods for Big 5 tasks. By completing a set of these tasks, the player unlocks an auction for an especially valuable item.</summary>
public static class BigTaskExtensions
{
    extension(BigTaskData task)
    {
        /// <summary>Returns whether the player hasn't seen the task yet.</summary>
        public bool IsNew() => PlayerPrefs.GetBool(string.Format(BigTaskData.BIG_TASK_IS_NEW, task.id), true);

        public void MarkIsNew(bool isNew) => PlayerPrefs.SetBool(string.Format(BigTaskData.BIG_TASK_IS_NEW, task.id), isNew);
    }

    extension(PlayerAuctionsBigTasksData record)
    {
        /// <summary>Returns the task to show first: one whose reward can be collected, otherwise the first task whose reward hasn't been collected.</summary>
        public (AuctionBigTasksData? Set, BigTaskData? Task) GetNextBigTask()
        {
            var tasks = record.info.SelectMany(static set => set.bigTasks, static (set, task) => (set, task)).ToArray();
            return Array.Find(tasks, static entry => entry.task.CanCollect()) is { task: not null } collectable ? collectable
                : Array.Find(tasks, static entry => !entry.task.collected);
        }

        /// <summary>Returns whether the player's level is high enough for at least one Big 5 auction.</summary>
        public bool IsBigTasksUnlocked() => record.info.Exists(static set =>
            GameData.MapPinSettings.GetGameplayPinDataById(set.gameplayPinId) is { enableOnMap: true });

        public void CheckChanges(PlayerAuctionsBigTasksData received)
        {
            foreach (var current in record.info)
                if (received.GetPinAuctionBigTasksData(current.gameplayPinId) is { } updated)
                    // checks that the player still works on the tasks for the same auction.
                    // After the last auction, its number stays, but the list of tasks is empty
                    if (updated.auctionOrder == current.auctionOrder && (updated.bigTasks.Length > 0 || current.bigTasks.Length == 0))
                        foreach (var task in current.bigTasks)
                            SendChanges(current.gameplayPinId, updated, task);
                    else
                    {
                        foreach (var task in updated.bigTasks.Where(static task => task.IsCompleted()))
                            Send(new OnBigTaskCompleted(current.gameplayPinId, updated.bigTasksId, task));
                        Send(new OnBigTaskAdvanceOrder(current.gameplayPinId, updated));
                    }
        }

        public void UpdateValues(PlayerAuctionsBigTasksData received)
        {
            foreach (var updated in received.info)
                if (record.info.FindIndex(current => current.gameplayPinId == updated.gameplayPinId) is >= 0 and var index)
                    record.info[index] = updated;
                else
                {
                    record.info.Add(updated);
                    Send(new OnBigTaskAdvanceOrder(updated.gameplayPinId, updated));
                }

            Send(new OnBigTasksChange());
        }
    }

    static void SendChanges(string pinId, AuctionBigTasksData updated, BigTaskData current)
    {
        if (Array.Find(updated.bigTasks, task => task.id == current.id) is not { } task)
            return;

        if (task.progress != current.progress)
        {
            if (task.IsCompleted())
                Send(new OnBigTaskCompleted(pinId, updated.bigTasksId, task));
            Send(new TriggerToastNotification(new BigTasksToastNotificationData(updated.bigTasksId, task, current.progress)));
        }

        if (task.collected != current.collected)
            Send(new OnBigTaskCollected(pinId, task.id));
    }
}
