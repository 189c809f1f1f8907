namespace Vantor;

public static class ImportantItemConfirmation
{
    const string IMPORTANT_ITEM_CHECKED_FEATURES = "important_item_checked_features";

    extension(NotificationHelper)
    {
        /// <summary>
        /// Asks the player before giving away an item that a collection needs. After the first yes, the same feature never asks again. Returns false if the
        /// player keeps the item.
        /// </summary>
        public static async Task<bool> CheckAndConfirmImportantItem(GameFeature feature, RuntimeItemData item)
        {
            if (!NotificationHelper.IsImportant(item))
                return true;
            // tutorials never use such items, so the player has left the tutorial's path
            DataContainers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController?.StopTutorial();
            var asked = PlayerPrefs.GetObject<List<GameFeature>>(IMPORTANT_ITEM_CHECKED_FEATURES, []);
            if (asked.Contains(feature))
                return true;
            var answer = new WaitForEvent<OnImportantItemConfirmation>();
            try
            {
                World.Current.GetSingleton<ImportantItemConfirmationView.PendingItem>().Item = item;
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
