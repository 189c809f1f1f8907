namespace Tests.Game.Core.Ui;

public sealed class RewardsGridTests : UiTest
{
    static RewardValueData CreateReward(CurrencyType type, int value) => new() { rewardType = EnumType.CURRENCY, rewardSubType = type, value = value };

    static string DescribeShownRewards(RewardsGridView grid) => string.Join(' ', grid.content.Children.Where(static child => child.IsActiveSelf)
        .Select(static child => child.Get<RewardValueCell>() is { } cell ? $"{cell.currencyType}:{cell.text!.Content}" : "+"));

    [Fact]
    public void Rewards_grid_shows_plus_signs_between_rewards_and_skips_empty_ones()
    {
        var grid = Screen.AddRewardsGrid(hasPlusSigns: true);
        grid.FillRewards([CreateReward(CurrencyType.SC, 1000), CreateReward(CurrencyType.ENERGY, 0),
            CreateReward(CurrencyType.STATUE, 3), CreateReward(CurrencyType.HC, 5)]);
        Assert.Equal("SC:1,000 + HC:5", DescribeShownRewards(grid));
        grid.FillRewards([CreateReward(CurrencyType.HC, 5), CreateReward(CurrencyType.BRICK, 2), CreateReward(CurrencyType.HC, 7)]);
        Assert.Equal("HC:5 + BRICK:2 + HC:7", DescribeShownRewards(grid));
        grid.FillRewards(new RewardValueDataWithString { rewardType = EnumType.CURRENCY, rewardSubType = "SC", value = 9 });
        Assert.Equal("SC:9", DescribeShownRewards(grid));
    }

    [Fact]
    public void Rewards_grid_reveals_hidden_rewards_one_after_another()
    {
        var grid = Screen.AddRewardsGrid(hasPlusSigns: true);
        grid.FillRewards([CreateReward(CurrencyType.SC, 1), CreateReward(CurrencyType.HC, 2)]);
        grid.AnimateRewards();
        StepWorld(70);
        Assert.Equal("SC:1 + HC:2", DescribeShownRewards(grid));
        grid.DisableRewards();
        Assert.Equal("", DescribeShownRewards(grid));
        grid.AnimateRewards();
        StepWorld(62);
        Assert.Equal("SC:1", DescribeShownRewards(grid));
        StepWorld(18);
        Assert.Equal("SC:1 +", DescribeShownRewards(grid));
        grid.FillRewards([CreateReward(CurrencyType.HC, 3)]);
        StepWorld(70);
        Assert.Equal("HC:3", DescribeShownRewards(grid));
        Assert.Equal(1f, grid.activeRewardValueCells[0].Object.LocalScale.X);
    }

    [Fact]
    public void Fixed_reward_cells_without_a_matching_reward_are_hidden()
    {
        var cells = new[] { CurrencyType.SC, CurrencyType.HC }
            .Select(type => Screen.AddChild(type.ToString()).Add<RewardValueCell>(cell => cell.currencyType = type)).ToArray();
        var grid = Screen.Add<RewardsGridView>(grid => grid.rewardsCell = cells);
        grid.FillRewards([CreateReward(CurrencyType.HC, 4)]);
        Assert.Equal([false, true], cells.Select(static cell => cell.Object.IsActiveSelf));
    }

    [Fact]
    public void Reused_reward_cell_shows_the_picture_of_its_new_reward()
    {
        new ModelThumbnailsFeature().AddTo(World);
        var grid = Screen.AddRewardsGrid();
        (EnumType Type, string First, string Then, string Picture)[] cases =
        [
            (EnumType.MYSTERY_BOX, "gold_box", "bronze_box", "mysterybox-1_icon"),
            (EnumType.SKIN, "skin_harbour_house", "skin_little_castle", "skin_little_castle_icon"),
            (EnumType.ITEM, "tin_robot", "jade_frog", "jade_frog_icon"),
        ];
        foreach (var (type, first, then, picture) in cases)
        {
            grid.FillRewards(new RewardValueDataWithString { rewardType = type, rewardSubType = first, value = 1 });
            var cell = Assert.Single(grid.activeRewardValueCells);
            grid.FillRewards(new RewardValueDataWithString { rewardType = type, rewardSubType = then, value = 2 });
            Assert.Same(cell, Assert.Single(grid.activeRewardValueCells));
            var wanted = World.Assets.Load<Picture>(picture);
            for (var step = 0; step < 200 && !(wanted.HasFinishedLoading && cell.Object.GetInBranch<Image>() is { Picture: not null }); step++)
                StepWorld(1);
            StepWorld(5);
            Assert.NotNull(wanted.Asset);
            Assert.Same(wanted.Asset, cell.Object.GetInBranch<Image>()!.Picture);
            Assert.Equal(type == EnumType.SKIN ? "Main house" : "2", cell.Object.GetInBranch<Text>()!.Content);
        }
    }
}
