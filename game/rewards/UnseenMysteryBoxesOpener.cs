using Vantor.UI;

namespace Vantor;

/// <summary>
/// Opens the mystery boxes that the player earned on the previous day, as soon as the city is shown. Several mystery boxes are combined into one.
/// </summary>
public sealed class UnseenMysteryBoxesOpener : Component
{
    public const string PageName = "IN_OVERNIGHT_BOXES";

    static List<MysteryBoxData> UnseenBoxes => GameData.Player.mysteryboxData;

    /// <summary>True after the page for the present boxes was added to the queue, so that it isn't added again in each frame.</summary>
    bool isPageQueued;

    /// <summary>Builds an empty page. While it is open, no other popup can open over the mystery box.</summary>
    public static UIPage BuildBoxOpeningPage(SceneObject canvas) =>
        canvas.AddChild("overnight boxes").Add<UIPage>(static page => page.onEnterPage.Add(static () => OpenBoxes().Forget()));

    protected override void OnStep()
    {
        var hasBoxes = UnseenBoxes.Count > 0;
        if (hasBoxes && !isPageQueued)
            Send(new TriggerQueuedUIPage(PageName, canAccumulate: false));
        isPageQueued = hasBoxes;
    }

    /// <summary>Opens all mystery boxes as a single one, and then makes the rewards fly to the balances on the screen.</summary>
    static async Task OpenBoxes()
    {
        var boxes = UnseenBoxes;
        if (boxes.Count > 0)
        {
            // this text says where the box comes from, and later also where the flying rewards come from
            var origin = GoalStateUpdateProvider.RewardsEarnedYesterdayText;
            await CombineBoxes(boxes).OpenBox(boxOriginText: origin);
            boxes.Clear();
            Send(new TriggerRewardReason(origin));

            // the balances on the screen were not updated while the box was open
            HelperCore.ApplyDelayedUpdates();
        }

        // closes the page that was opened for the mystery boxes, unless another popup has already replaced this page
        if (GameData.Pages.IsTopPopup(PageName))
            Send(new TriggerClosePopup());
    }

    /// <summary>Returns a mystery box with the rewards of all given ones. It looks like the last of them.</summary>
    static MysteryBoxData CombineBoxes(List<MysteryBoxData> boxes) => new()
    {
        mysteryboxConfigId = boxes[^1].mysteryboxConfigId,
        rewards = Currencies.MergeRewards(boxes.SelectMany(static box => box.rewards)),
    };
}
