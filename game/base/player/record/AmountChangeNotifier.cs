namespace Vantor.RuntimeData;

/// <summary>Updates the displays of changed amounts one frame later, when the new values have been set.</summary>
public static class AmountChangeNotifier
{
    public static void NotifyNextFrame(List<RewardValueData> changes, bool doFeedback = true)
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
