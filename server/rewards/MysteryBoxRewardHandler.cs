namespace Vantor.Server;

/// <summary>Opens mystery boxes at once and gives the player their contents. The answer lists the contents, so that the client can show them.</summary>
public sealed class MysteryBoxRewardHandler : RewardHandler
{
    public override bool CanGive(RewardValueDataWithString reward) => reward.rewardType == EnumType.MYSTERY_BOX;

    public override void Give(Player player, RewardValueDataWithString reward, Settings settings, DateTime now)
    {
        var box = settings.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(reward.rewardSubType ?? "")
            ?? throw new InvalidOperationException($"There is no mystery box \"{reward.rewardSubType}\"");
        for (var count = 0; count < reward.value; count++)
        {
            var content = Draw(box.GetContent(player.Status.level), settings, player.Random);
            player.Give(content, settings, now);
            player.OpenedBoxes.Add(new() { mysteryboxConfigId = box.id, rewards = content });
        }
    }

    /// <summary>Draws the contents of one box.</summary>
    public static RewardValueDataWithString[] Draw(MysteryBoxContent box, Settings settings, Random chance)
    {
        List<RewardValueDataWithString> content = [.. box.rewards.Select(range => new RewardValueDataWithString
        {
            rewardType = range.rewardType,
            rewardSubType = range.rewardSubType,
            value = chance.Next(range.min, range.max + 1),
        })];
        if (box.itemRewards is { } items && settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById(items.poolConfigId) is { enabled: true } pool)
            for (var left = chance.Next(items.min, items.max + 1); left > 0; left--)
                content.Add(new()
                {
                    rewardType = EnumType.ITEM,
                    rewardSubType = chance.PickWeighted(pool.items, static item => item.probability).itemConfigId,
                    value = 1,
                });
        return [.. content];
    }
}
