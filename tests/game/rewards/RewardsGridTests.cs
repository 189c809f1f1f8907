namespace Tests.Game.Core.Ui;

public sealed class RewardsGridTests : UiTest
{
    static RewardValueData CreateReward(CurrencyType type, int value) => new() { rewardType = EnumType.CURRENCY, rewardSubType = type, value = value };

    /// <summary>Returns the visible rewards and plus signs, for example "SC:1,000 + HC:5" for coins and gems.</summary>
    static string DescribeShownRewards(RewardsGridView grid)
    {
        var visibleParts = grid.content.Children.Where(static child => child.IsActiveSelf);
        return string.Join(' ', visibleParts.Select(static part =>
            part.Get<RewardValueCell>() is { } cell ? $"{cell.currencyType}:{cell.text!.Content}" : "+"));
    }

    [Fact]
    public void Rewards_grid_shows_plus_signs_between_rewards_and_skips_empty_ones()
    {
        var grid = Screen.AddRewardsGrid(hasPlusSigns: true);
        grid.FillRewards([
            CreateReward(CurrencyType.SC, 1000),
            CreateReward(CurrencyType.ENERGY, 0), // hidden, because the amount is 0
            CreateReward(CurrencyType.STATUE, 3), // hidden, because the grid has no cell for statues
            CreateReward(CurrencyType.HC, 5),
        ]);
        Assert.Equal("SC:1,000 + HC:5", DescribeShownRewards(grid));

        // new rewards replace the old ones
        grid.FillRewards([CreateReward(CurrencyType.HC, 5), CreateReward(CurrencyType.BRICK, 2), CreateReward(CurrencyType.HC, 7)]);
        Assert.Equal("HC:5 + BRICK:2 + HC:7", DescribeShownRewards(grid));

        // a reward from the settings has its currency as a text
        var rewardFromSettings = new RewardValueDataWithString { rewardType = EnumType.CURRENCY, rewardSubType = "SC", value = 9 };
        grid.FillRewards(rewardFromSettings);
        Assert.Equal("SC:9", DescribeShownRewards(grid));
    }

    [Fact]
    public void Rewards_grid_reveals_hidden_rewards_one_after_another()
    {
        var grid = Screen.AddRewardsGrid(hasPlusSigns: true);
        grid.FillRewards([CreateReward(CurrencyType.SC, 1), CreateReward(CurrencyType.HC, 2)]);

        // the animation changes nothing if the rewards aren't hidden
        grid.AnimateRewards();
        StepWorld(70);
        Assert.Equal("SC:1 + HC:2", DescribeShownRewards(grid));

        // hides the rewards
        grid.DisableRewards();
        Assert.Equal("", DescribeShownRewards(grid));

        // the first reward appears after one second, which is 60 steps
        grid.AnimateRewards();
        StepWorld(62);
        Assert.Equal("SC:1", DescribeShownRewards(grid));

        // the plus sign appears 0.3 seconds later
        StepWorld(18);
        Assert.Equal("SC:1 +", DescribeShownRewards(grid));

        // new rewards end the animation and are visible at once
        grid.FillRewards([CreateReward(CurrencyType.HC, 3)]);
        StepWorld(70);
        Assert.Equal("HC:3", DescribeShownRewards(grid));
        Assert.Equal(1f, grid.activeRewardValueCells[0].Object.LocalScale.X);
    }

    [Fact]
    public void Fixed_reward_cells_without_a_matching_reward_are_hidden()
    {
        // the grid has one cell for coins and one for gems
        var coinCell = AddCell(CurrencyType.SC);
        var gemCell = AddCell(CurrencyType.HC);
        var grid = Screen.Add<RewardsGridView>(newGrid => newGrid.rewardsCell = [coinCell, gemCell]);

        // the player gets gems, but no coins
        grid.FillRewards([CreateReward(CurrencyType.HC, 4)]);
        Assert.False(coinCell.Object.IsActiveSelf);
        Assert.True(gemCell.Object.IsActiveSelf);

        RewardValueCell AddCell(CurrencyType type) => Screen.AddChild(type.ToString()).Add<RewardValueCell>(cell => cell.currencyType = type);
    }

    [Fact]
    public void Reused_reward_cell_shows_the_picture_of_its_new_reward()
    {
        // provides the pictures of mystery boxes, skins and items
        new ModelThumbnailsFeature().AddTo(World);
        var grid = Screen.AddRewardsGrid();

        var boxCell = ReplaceReward(grid, EnumType.MYSTERY_BOX, oldId: "gold_box", newId: "bronze_box", newAmount: 2);
        AssertCellShows(boxCell, pictureName: "mysterybox-1_icon", text: "2");

        // the text of a skin isn't the amount, but the building that the skin changes
        var skinCell = ReplaceReward(grid, EnumType.SKIN, oldId: "skin_harbour_house", newId: "skin_little_castle", newAmount: 2);
        AssertCellShows(skinCell, pictureName: "skin_little_castle_icon", text: "Main house");

        var itemCell = ReplaceReward(grid, EnumType.ITEM, oldId: "tin_robot", newId: "jade_frog", newAmount: 2);
        AssertCellShows(itemCell, pictureName: "jade_frog_icon", text: "2");
    }

    /// <summary>Shows a reward, and then another one of the same type. Returns the cell, which must be the same for both.</summary>
    static RewardValueCell ReplaceReward(RewardsGridView grid, EnumType type, string oldId, string newId, int newAmount)
    {
        grid.FillRewards(new RewardValueDataWithString { rewardType = type, rewardSubType = oldId, value = 1 });
        var cell = Assert.Single(grid.activeRewardValueCells);
        grid.FillRewards(new RewardValueDataWithString { rewardType = type, rewardSubType = newId, value = newAmount });
        Assert.Same(cell, Assert.Single(grid.activeRewardValueCells));
        return cell;
    }

    void AssertCellShows(RewardValueCell cell, string pictureName, string text)
    {
        var expectedPicture = World.Assets.Load<Picture>(pictureName);
        WaitForPicture(cell, expectedPicture);
        Assert.NotNull(expectedPicture.Asset);
        Assert.Same(expectedPicture.Asset, cell.Object.GetInBranch<Image>()!.Picture);
        Assert.Equal(text, cell.Object.GetInBranch<Text>()!.Content);
    }

    /// <summary>Waits until the expected picture is loaded and the cell shows any picture, but not longer than 200 steps.</summary>
    void WaitForPicture(RewardValueCell cell, AssetHandle<Picture> expectedPicture)
    {
        for (var step = 0; step < 200; step++)
        {
            var showsAnyPicture = cell.Object.GetInBranch<Image>()?.Picture is not null;
            if (expectedPicture.HasFinishedLoading && showsAnyPicture)
                break;

            StepWorld(1);
        }

        // gives the picture of an earlier reward time to arrive, because it could replace the right one
        StepWorld(5);
    }
}
