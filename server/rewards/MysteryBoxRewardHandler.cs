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
            var content = DrawContents(box.GetContent(player.Status.level), settings, player.Random);
            player.GiveRewards(content, settings, now);
            player.OpenedMysteryBoxes.Add(new() { mysteryboxConfigId = box.id, rewards = content });
        }
    }

    /// <summary>Chooses the contents of one mystery box at random.</summary>
    public static RewardValueDataWithString[] DrawContents(MysteryBoxContentByPlayerLevel box, Settings settings, Random random)
    {
        List<RewardValueDataWithString> content = [.. box.rewards.Select(range => new RewardValueDataWithString
        {
            rewardType = range.rewardType,
            rewardSubType = range.rewardSubType,
            value = random.Next(range.min, range.max + 1),
        })];
        if (box.itemRewards is { } itemRange && settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(itemRange.poolConfigId) is { enabled: true } pool)
            for (var remaining = random.Next(itemRange.min, itemRange.max + 1); remaining > 0; remaining--)
                content.Add(new()
                {
                    rewardType = EnumType.ITEM,
                    rewardSubType = random.PickWeighted(pool.items, static item => item.probability).itemConfigId,
                    value = 1,
                });
        return [.. content];
    }
}
