using Vantor.UI;

namespace Vantor;

/// <summary>Opens the mystery boxes that the player earned on the day before, when he is in the city. All boxes are combined into one.</summary>
public sealed class UnseenBoxesOpener : Component
{
    public const string PageName = "IN_OVERNIGHT_BOXES";

    static List<MysteryBoxData> Boxes => DataContainers.Get<RuntimePlayerDataScriptable>().Data.mysteryboxData;

    bool isAnnounced;

    /// <summary>An empty page. It only holds back other popups while the mystery box is open.</summary>
    public static UIPage Build(SceneObject canvas) =>
        canvas.Child("overnight boxes").Add<UIPage>(static page => page.onEnterPage.Add(static () => Open().Forget()));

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
            await new MysteryBoxData
            {
                mysteryboxConfigId = finest.mysteryboxConfigId,
                rewards = Currencies.MergeRewards(boxes.SelectMany(static box => box.rewards)),
            }.OpenBox(GoalGameUpdates.EarnedYesterdayText);
            boxes.Clear();
            Send(new TriggerRewardReason(GoalGameUpdates.EarnedYesterdayText));
            // applies the rewards, which have been held back until now
            Send(new TriggerCheckAndUpdate());
        }
        // another popup, such as a building's new level, may have replaced the page
        if (DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == PageName)
            Send(new TriggerClosePopup());
    }
}
