using Vantor.UI;

namespace Vantor;

/// <summary>Boxes that an old day has left open when the player is at home, all under one lid and before anything else does.</summary>
public sealed class OvernightBoxes : Component
{
    public const string PageName = "IN_OVERNIGHT_BOXES";

    static List<MysteryBoxData> Boxes => Containers.Get<RuntimePlayerDataScriptable>().Data.mysteryboxData;

    bool isAnnounced;

    /// <summary>Nothing but the boxes is seen; what else opens by itself waits behind it.</summary>
    public static UIPage Build(SceneObject canvas) => canvas.Child("overnight boxes").Add<UIPage>(static page => page.onEnterPage.Add(static () => Open().Forget()));

    protected override void OnStep()
    {
        var hasBoxes = Boxes.Count > 0;
        if (hasBoxes && !isAnnounced)
            Send(new TriggerQueuedUIPage(PageName, canAccumulate: false));
        isAnnounced = hasBoxes;
    }

    static async Task Open()
    {
        if (Boxes is [.., var finest] boxes)
        {
            await new MysteryBoxData { mysteryboxConfigId = finest.mysteryboxConfigId, rewards = Currencies.MergeRewards(boxes.SelectMany(static box => box.rewards)) }.OpenBox(GoalUpdates.Yesterday);
            boxes.Clear();
            Send(new TriggerGainsReason(GoalUpdates.Yesterday));
            // what was in them has been held back
            Send(new TriggerCheckAndUpdate());
        }
        // a building that showed its new level meanwhile has put its own window there
        if (Containers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == PageName)
            Send(new TriggerClosePopup());
    }
}
