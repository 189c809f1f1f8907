namespace Vantor;

public static class ImportantItemQuestion
{
    const string IMPORTANT_ITEM_CHECKED_FEATURES = "important_item_checked_features";

    extension(NotificationHelper)
    {
        /// <summary>Asks before an item that a collection needs is given away, until the player has once said yes in this feature. False: he keeps it.</summary>
        public static async Task<bool> CheckAndConfirmImportantItem(GameFeature feature, RuntimeItemData item)
        {
            if (!NotificationHelper.IsImportant(item))
                return true;
            // no lesson is about such a thing: whoever takes one goes his own way
            Containers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController?.StopTutorial();
            var asked = PlayerPrefs.GetObject<List<GameFeature>>(IMPORTANT_ITEM_CHECKED_FEATURES, []);
            if (asked.Contains(feature))
                return true;
            var answer = new WaitForEvent<OnImportantItemConfirmation>();
            try
            {
                World.Current.Slot<ImportantItemConfirmationView.Asked>().Item = item;
                Send(new TriggerOpenPopup(ImportantItemConfirmationView.PageName));
            }
            catch
            {
                answer.Cancel();
                throw;
            }
            var isGivenAway = (await answer.Task).accepted;
            if (isGivenAway)
                PlayerPrefs.SetObject<List<GameFeature>>(IMPORTANT_ITEM_CHECKED_FEATURES, [.. asked, feature]);
            return isGivenAway;
        }
    }
}
