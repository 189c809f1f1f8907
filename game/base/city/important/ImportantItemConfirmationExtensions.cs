namespace Vantor;

public static class ImportantItemConfirmationExtensions
{
    const string IMPORTANT_ITEM_CHECKED_FEATURES = "important_item_checked_features";

    /// <summary>Asks the player whether to give the item away. Returns true if the player agrees.</summary>
    static async Task<bool> AskPlayer(RuntimeItemData item)
    {
        // the popup sends this event when the player has answered
        var answer = new WaitForEvent<OnImportantItemConfirmation>();
        try
        {
            // the popup reads the item when it opens
            World.Current.GetSingleton<ImportantItemConfirmationView.ItemToGiveAway>().Item = item;
            Send(new TriggerOpenPopup(ImportantItemConfirmationView.PageName));
        }
        catch
        {
            // without the popup, there is no answer to wait for
            answer.Cancel();
            throw;
        }

        return (await answer.Task).accepted;
    }

    extension(NotificationHelper)
    {
        /// <summary>
        /// If a collection needs the item, asks the player whether to give it away anyway. Each feature only asks until the player has agreed once.
        /// </summary>
        /// <returns>False if the player wants to keep the item.</returns>
        public static async Task<bool> CheckAndConfirmImportantItem(GameFeature featureTakingItem, RuntimeItemData item)
        {
            if (!NotificationHelper.IsImportant(item))
                return true;

            // the current tutorial expected another item
            GameData.Get<RuntimePlayerTutorialScriptable>().currentTutorialController?.StopTutorial();

            var confirmedFeatures = PlayerPrefs.GetObject<List<GameFeature>>(IMPORTANT_ITEM_CHECKED_FEATURES, []);
            if (confirmedFeatures.Contains(featureTakingItem))
                return true;

            var isGivenAway = await AskPlayer(item);
            if (isGivenAway)
                PlayerPrefs.SetObject<List<GameFeature>>(IMPORTANT_ITEM_CHECKED_FEATURES, [.. confirmedFeatures, featureTakingItem]);
            return isGivenAway;
        }
    }
}
