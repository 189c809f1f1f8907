namespace Vantor.UI;

/// <summary>The area over a bin that takes taps, with the label that names the bin's reward.</summary>
public sealed class DumpsterUIEntry : Component
{
    public const float SHUFFLE_TIME = 0.3f;

    public int thisIndex = -1;

    /// <summary>True if the bin has been opened today.</summary>
    public bool isCollected;
    public DumpsterBuildingMenu buildingMenu = null!;
    public DumpsterSimpleRewardCell rewardCell = null!;
    public DumpsterBin bin = null!;

    /// <summary>Builds an invisible area over a bin, and a label for the bin's reward. A tap on the area chooses the bin.</summary>
    public static DumpsterUIEntry Build(SceneObject parent, DumpsterBin bin)
    {
        var tapArea = parent.AddChild("bin").SetFixedSize(112, 176);
        tapArea.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        tapArea.Add<WorldPositionFollower>(follower =>
        {
            // the bin's own position is on the ground, so the middle of the area is above it
            follower.target = bin.Object;
            follower.screenOffset = new(0, 62);
        });

        var rewardLabel = DumpsterSimpleRewardCell.Build(parent, bin.RewardPoint);
        return tapArea.Add<DumpsterUIEntry>(entry =>
        {
            entry.bin = bin;
            entry.rewardCell = rewardLabel;
            tapArea.Add<Button>().Clicked.Add(entry.SelectThis);
        });
    }

    public void Initialize(int index, bool collected, DumpsterBuildingMenu menu)
    {
        thisIndex = index;
        isCollected = collected;
        buildingMenu = menu;
        UpdateVisual(collected);
    }

    /// <summary>Opens or closes the bin and shows its litter, depending on whether it was opened today.</summary>
    public void UpdateVisual(bool collected)
    {
        // the other bins stay open while the player can still see what was in them
        bin.SetOpen(collected || bin.HasReward);
        bin.ShowLitter(collected);

        // on a new day, the bins that were opened before return from the wall to their row
        if (!collected)
            bin.SetAside(shouldBeAside: false, durationSeconds: SHUFFLE_TIME);

        // an opened bin takes no taps, because its area can cover a part of another bin
        Object.Get<BoxGraphic>()!.CatchesTouches = !collected;
    }

    public void SelectThis()
    {
        if (isCollected || !buildingMenu.CanChooseBin)
            return;

        isCollected = true;
        buildingMenu.ChooseEntry(thisIndex).Forget();
    }

    /// <summary>Opens the bin and shows the reward that the player has won.</summary>
    public Task ShowWonReward(RewardValueDataWithString reward)
    {
        HelperCore.TriggerAudio("yard_win");
        rewardCell.FillUI(reward, isWon: true);
        bin.ShowLitter(isVisible: true, isThrownOut: true);
        return bin.ShowReward(reward);
    }

    /// <summary>Lets the reward that the player has won fly to the player.</summary>
    /// <param name="isItem">True for an item. All other rewards are replaced by icons that fly to the balance.</param>
    public void GiveRewardToPlayer(bool isItem)
    {
        rewardCell.showTransition.Hide();
        if (isItem)
            bin.LetItemFlyToPlayer();
        else
            bin.ReplaceRewardByIcons();
    }

    /// <summary>Opens the bin and shows the reward that the player has missed.</summary>
    public void ShowReward(RewardValueDataWithString reward)
    {
        rewardCell.FillUI(reward, isWon: false);
        bin.ShowReward(reward).Forget();
    }

    // a change of language creates the page anew, but not the bins, whose rewards would then float there without labels
    protected override void OnDestroyed()
    {
        if (bin.IsDestroyed)
            return;

        bin.RemoveReward();
        bin.SetOpen(isCollected);
    }

    /// <summary>Lets the reward sink back into the bin, and closes the bin unless it was opened today.</summary>
    public void HideReward()
    {
        rewardCell.showTransition.Hide();
        bin.SinkReward();
        bin.SetOpen(isCollected);
    }
}
