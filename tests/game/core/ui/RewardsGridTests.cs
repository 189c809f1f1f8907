namespace Tests.Game.Core.Ui;

public sealed class RewardsGridTests : UiTest
{
    static RewardValueData Reward(CurrencyType type, int value) => new() { rewardType = EnumType.CURRENCY, rewardSubType = type, value = value };

    static string Shown(RewardsGridView grid) => string.Join(' ', grid.content.Children.Where(static child => child.ActiveSelf)
        .Select(static child => child.Get<RewardValueCell>() is { } cell ? $"{cell.currencyType}:{cell.text!.Content}" : "+"));

    [Fact]
    public void Each_reward_has_its_cell_and_a_sign_stands_between_them()
    {
        var grid = Screen.RewardsGrid(hasPlus: true);
        grid.FillRewards([Reward(CurrencyType.SC, 1000), Reward(CurrencyType.ENERGY, 0), Reward(CurrencyType.STATUE, 3), Reward(CurrencyType.HC, 5)]);
        Assert.Equal("SC:1,000 + HC:5", Shown(grid));
        grid.FillRewards([Reward(CurrencyType.HC, 5), Reward(CurrencyType.BRICK, 2), Reward(CurrencyType.HC, 7)]);
        Assert.Equal("HC:5 + BRICK:2 + HC:7", Shown(grid));
        grid.FillRewards(new RewardValueDataWithString { rewardType = EnumType.CURRENCY, rewardSubType = "SC", value = 9 });
        Assert.Equal("SC:9", Shown(grid));
    }

    [Fact]
    public void Rewards_are_revealed_one_after_the_other_once_they_were_hidden()
    {
        var grid = Screen.RewardsGrid(hasPlus: true);
        grid.FillRewards([Reward(CurrencyType.SC, 1), Reward(CurrencyType.HC, 2)]);
        grid.AnimateRewards();
        Step(70);
        Assert.Equal("SC:1 + HC:2", Shown(grid));
        grid.DisableRewards();
        Assert.Equal("", Shown(grid));
        grid.AnimateRewards();
        Step(62);
        Assert.Equal("SC:1", Shown(grid));
        Step(18);
        Assert.Equal("SC:1 +", Shown(grid));
        grid.FillRewards([Reward(CurrencyType.HC, 3)]);
        Step(70);
        Assert.Equal(("HC:3", 1f), (Shown(grid), grid.activeRewardValueCells[0].Object.LocalScale.X));
    }

    [Fact]
    public void Cells_that_stand_in_the_layout_show_only_what_there_is()
    {
        var cells = new[] { CurrencyType.SC, CurrencyType.HC }.Select(type => Screen.Child(type.ToString()).Add<RewardValueCell>(cell => cell.currencyType = type)).ToArray();
        var grid = Screen.Add<RewardsGridView>(grid => grid.rewardsCell = cells);
        grid.FillRewards([Reward(CurrencyType.HC, 4)]);
        Assert.Equal([false, true], cells.Select(static cell => cell.Object.ActiveSelf));
    }
}
