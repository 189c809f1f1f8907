namespace Vantor.Server;

/// <summary>Opens a mystery box as soon as the player gets it, and gives its contents to the player. The response lists the contents, so that the client can
/// show them.</summary>
public sealed class MysteryBoxRewardHandler : RewardHandler
{
    public override bool CanHandle(RewardValueDataWithString reward) => reward.rewardType == EnumType.MYSTERY_BOX;

    public override void GiveReward(Player player, RewardValueDataWithString reward, Settings settings, DateTime now)
    {
        var box = settings.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(reward.rewardSubType ?? "")
            ?? throw new InvalidOperationException($"There is no mystery box \"{reward.rewardSubType}\"");
        for (var count = 0; count < reward.value; count++)
        {
            var contents = PickContents(box.GetContent(player.Status.level), settings, player.Random);
            player.GiveRewards(contents, settings, now);
            player.OpenedMysteryBoxes.Add(new() { mysteryboxConfigId = box.id, rewards = contents });
        }
    }

    /// <summary>Chooses the contents of one mystery box at random.</summary>
    public static RewardValueDataWithString[] PickContents(MysteryBoxContentByPlayerLevel box, Settings settings, Random random)
    {
        List<RewardValueDataWithString> contents = [];
        foreach (var range in box.rewards)
        {
            var amount = random.Next(range.min, range.max + 1);
            contents.Add(new() { rewardType = range.rewardType, rewardSubType = range.rewardSubType, value = amount });
        }

        if (box.itemRewards is not null)
            AddRandomItems(contents, box.itemRewards, settings, random);
        return [.. contents];
    }

    /// <summary>Adds random items to the contents of a mystery box. The settings name the list from which they are chosen, and how many there can be.</summary>
    static void AddRandomItems(List<RewardValueDataWithString> contents, ItemRewardRangeData itemSettings, Settings settings, Random random)
    {
        var pool = settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(itemSettings.poolConfigId);
        if (pool is null || !pool.enabled)
            return;

        var itemCount = random.Next(itemSettings.min, itemSettings.max + 1);
        for (var number = 1; number <= itemCount; number++)
        {
            var itemConfigId = random.PickWeighted(pool.items, static item => item.probability).itemConfigId;
            contents.Add(new() { rewardType = EnumType.ITEM, rewardSubType = itemConfigId, value = 1 });
        }
    }
}
