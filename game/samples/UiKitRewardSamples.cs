using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The section with rewards and counters on the sample page of the interface kit.</summary>
static class UiKitRewardSamples
{
    public static void Build(SceneObject panel)
    {
        var grid = panel.AddRewardsGrid(hasPlusSigns: true);
        grid.FillRewards([CreateReward(CurrencyType.SC, 2500), CreateReward(CurrencyType.HC, 15),
            CreateReward(CurrencyType.BRICK, 4), CreateReward(CurrencyType.POWER_UP_KICK, 1)]);
        panel.AddRow(row =>
        {
            GameData.Inventory.itemsLimitCount = 40;
            row.AddStorage();
            var coins = row.AddBalance(CurrencyType.SC, "sc", 168);
            var burst = row.GetInParents<Canvas>()!.Object.AddIconBurst();
            Button earn = null!;
            earn = row.AddButton(ButtonStyle.Primary, GetUiKitText("earn"), () =>
            {
                var reward = CreateReward(CurrencyType.SC, 250);
                GameData.Wallet.Coins += reward.value;
                burst.Object.Position = earn.Object.Position;
                burst.Initialize(Icons.Get("sc"), coins.GetIconPosition(), 0, 12, () => coins.OnParticleMovedToTarget(reward));
            }, 100, 48);
        }, Theme.SpacingL, new Insets(Theme.SpacingXS, 0));
        var amount = 1200;
        UpdatableValue? value = null;
        panel.AddRow(row =>
        {
            var number = row.AddNumber("");
            number.Object.SetSize(196);
            value = number.Object.Add<UpdatableValue>(value =>
            {
                value.valueText = number;
                value.FeedbackValueColor = FeedbackColor.Color(Theme.DarkBrown);
                value.FeedbackMaxValueColor = FeedbackColor.Color(Theme.MutedBrown);
            });
            value.SetValue(amount, 5000);
            row.AddButton(ButtonStyle.Primary, "+ 800", () => Change(800), 100, 48);
            row.AddButton(ButtonStyle.Secondary, "− 500", () => Change(-500), 100, 48);
            row.AddButton(ButtonStyle.Accent, GetUiKitText("reveal"), () =>
            {
                grid.DisableRewards();
                grid.AnimateRewards();
            }, 100, 48);
        });

        void Change(int change) => value!.SetValue(amount = Math.Clamp(amount + change, 0, 5000), 5000, doFeedback: true);
    }

    static RewardValueData CreateReward(CurrencyType type, int value) => new() { rewardType = EnumType.CURRENCY, rewardSubType = type, value = value };
}
