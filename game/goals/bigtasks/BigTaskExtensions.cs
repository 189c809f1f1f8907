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
            var collectable = record.FindTask(static task => task.CanCollect());
            var hasCollectable = collectable.Task is not null;
            return hasCollectable ? collectable : record.FindTask(static task => !task.collected);
        }

        /// <summary>Returns the first task that meets the condition, and the set to which it belongs. Both are null if there is none.</summary>
        (AuctionBigTasksData? Set, BigTaskData? Task) FindTask(Predicate<BigTaskData> condition)
        {
            foreach (var set in record.info)
            {
                var task = Array.Find(set.bigTasks, condition);
                if (task is not null)
                    return (set, task);
            }

            return (null, null);
        }

        /// <summary>Returns whether the player's level is high enough for at least one Big 5 auction.</summary>
        public bool IsBigTasksUnlocked() => record.info.Exists(static set =>
            GameData.MapPinSettings.GetGameplayPinDataById(set.gameplayPinId) is { enableOnMap: true });

        /// <summary>Compares this record with a new one from the server, and sends events about new tasks and progress.</summary>
        public void CheckChanges(PlayerAuctionsBigTasksData received)
        {
            // each auction pin has one set of tasks
            foreach (var oldSet in record.info)
            {
                var newSet = received.GetPinAuctionBigTasksData(oldSet.gameplayPinId);
                if (newSet is not null)
                    SendSetChanges(oldSet, newSet);
            }
        }

        /// <summary>Copies the sets of tasks from a server response to this record. A set replaces the old one of the same auction pin.</summary>
        public void UpdateValues(PlayerAuctionsBigTasksData received)
        {
            foreach (var newSet in received.info)
            {
                var index = record.info.FindIndex(oldSet => oldSet.gameplayPinId == newSet.gameplayPinId);
                var isFirstSetOfPin = index < 0;
                if (isFirstSetOfPin)
                {
                    record.info.Add(newSet);
                    SendNextAuctionEvent(newSet);
                }
                else
                    record.info[index] = newSet;
            }

            Send(new OnBigTasksChange());
        }
    }

    /// <summary>Sends events about the changed tasks of an auction or, if the pin now has another auction, about all tasks for it.</summary>
    static void SendSetChanges(AuctionBigTasksData oldSet, AuctionBigTasksData newSet)
    {
        if (!IsForSameAuction(oldSet, newSet))
        {
            SendNewSetEvents(newSet);
            return;
        }

        foreach (var oldTask in oldSet.bigTasks)
            SendTaskChanges(oldTask, newSet);
    }

    static bool IsForSameAuction(AuctionBigTasksData oldSet, AuctionBigTasksData newSet)
    {
        // after the last auction, its number stays, but the list of tasks is empty
        var wasLastAuction = newSet.bigTasks.Length == 0 && oldSet.bigTasks.Length > 0;
        return newSet.auctionOrder == oldSet.auctionOrder && !wasLastAuction;
    }

    /// <summary>Sends events about a set of tasks for another auction. Some of its tasks can already be complete.</summary>
    static void SendNewSetEvents(AuctionBigTasksData newSet)
    {
        foreach (var task in newSet.bigTasks)
            if (task.IsCompleted())
                Send(new OnBigTaskCompleted(newSet.gameplayPinId, newSet.bigTasksId, task));
        SendNextAuctionEvent(newSet);
    }

    /// <summary>Reports that an auction pin has got the tasks for its next auction.</summary>
    static void SendNextAuctionEvent(AuctionBigTasksData newSet) => Send(new OnBigTaskAdvanceOrder(newSet.gameplayPinId, newSet));

    /// <summary>Sends events if the task has made progress or its reward has been collected.</summary>
    static void SendTaskChanges(BigTaskData oldTask, AuctionBigTasksData newSet)
    {
        var newTask = Array.Find(newSet.bigTasks, task => task.id == oldTask.id);
        if (newTask is null)
            return;

        var hasProgress = newTask.progress != oldTask.progress;
        if (hasProgress && newTask.IsCompleted())
            Send(new OnBigTaskCompleted(newSet.gameplayPinId, newSet.bigTasksId, newTask));
        if (hasProgress)
            Send(new TriggerToastNotification(new BigTasksToastNotificationData(newSet.bigTasksId, newTask, oldTask.progress)));

        var isRewardCollected = newTask.collected != oldTask.collected;
        if (isRewardCollected)
            Send(new OnBigTaskCollected(newSet.gameplayPinId, newTask.id));
    }
}
