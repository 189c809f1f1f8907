namespace Vantor.RuntimeData;

/// <summary>
/// Updates the displays of the player's balances, such as coins, after they have changed. Waits one frame, because the new balances are only set then.
/// </summary>
public static class BalanceDisplayNotifier
{
    public static void ShowChangesNextFrame(List<RewardValueData> changes, bool doFeedback = true)
    {
        if (changes.Count > 0)
            SendNextFrame([.. changes], doFeedback).Forget();
    }

    static async Task SendNextFrame(RewardValueData[] changes, bool doFeedback)
    {
        await HelperCore.WaitAtLeastOneFrame();
        EventManager.Instance.DispatchEvent(new TriggerGameUpdateUpdatableValueEvent(changes, doFeedback));
    }
}
