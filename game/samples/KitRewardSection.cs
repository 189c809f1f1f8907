using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The section with rewards and counters on the sample page of the interface kit.</summary>
static class KitRewardSection
{
    public static void Build(SceneObject panel)
    {
        var grid = panel.RewardsGrid(hasPlus: true);
        grid.FillRewards([Reward(CurrencyType.SC, 2500), Reward(CurrencyType.HC, 15), Reward(CurrencyType.BRICK, 4), Reward(CurrencyType.POWER_UP_KICK, 1)]);
        panel.Row(row =>
        {
            DataContainers.Get<RuntimePlayerInventoryScriptable>().Data.itemsLimitCount = 40;
            row.Storage();
            var coins = row.Balance(CurrencyType.SC, "sc", 168);
            var burst = row.GetInParents<Canvas>()!.Object.IconBurst();
            Button earn = null!;
            earn = row.Button(ButtonStyle.Buy, Say("earn"), () =>
            {
                var reward = Reward(CurrencyType.SC, 250);
                DataContainers.Get<RuntimePlayerWalletScriptable>().Data.sc += reward.value;
                burst.Object.Position = earn.Object.Position;
                burst.Initialize(Icons.Get("sc"), coins.GetIconPosition(), 0, 12, () => coins.OnParticleMovedToTarget(reward));
            }, 100, 48);
        }, Theme.SpacingL, new Insets(Theme.SpacingXS, 0));
        var amount = 1200;
        UpdatableValue? value = null;
        panel.Row(row =>
        {
            var number = row.Number("");
            number.Object.SetSize(196);
            value = number.Object.Add<UpdatableValue>(value =>
            {
                value.valueText = number;
                value.FeedbackValueColor = FeedbackColor.Color(Theme.Ink);
                value.FeedbackMaxValueColor = FeedbackColor.Color(Theme.InkSoft);
            });
            value.SetValue(amount, 5000);
            row.Button(ButtonStyle.Buy, "+ 800", () => Change(800), 100, 48);
            row.Button(ButtonStyle.Secondary, "− 500", () => Change(-500), 100, 48);
            row.Button(ButtonStyle.Go, Say("reveal"), () =>
            {
                grid.DisableRewards();
                grid.AnimateRewards();
            }, 100, 48);
        });

        void Change(int change) => value!.SetValue(amount = Math.Clamp(amount + change, 0, 5000), 5000, doFeedback: true);
    }

    static RewardValueData Reward(CurrencyType type, int value) => new() { rewardType = EnumType.CURRENCY, rewardSubType = type, value = value };
}
