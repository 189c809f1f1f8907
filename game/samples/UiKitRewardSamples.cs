using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The section with rewards and counters on the sample page of the interface kit.</summary>
static class UiKitRewardSamples
{
    const int MaxCounterValue = 5000;

    public static void Build(SceneObject panel)
    {
        var grid = panel.AddRewardsGrid(hasPlusSigns: true);
        grid.FillRewards([CreateReward(CurrencyType.SC, 2500), CreateReward(CurrencyType.HC, 15),
            CreateReward(CurrencyType.BRICK, 4), CreateReward(CurrencyType.POWER_UP_KICK, 1)]);
        panel.AddRow(AddBalances, Theme.SpacingL, new Insets(Theme.SpacingXS, 0));
        panel.AddRow(row =>
        {
            AddCounter(row);
            row.AddButton(ButtonStyle.Accent, GetUiKitText("reveal"), RevealRewards, width: 100, height: 48);
        });

        void RevealRewards()
        {
            grid.DisableRewards();
            grid.AnimateRewards();
        }
    }

    /// <summary>Adds the player's storage and coins, and a button from which new coins fly to the balance.</summary>
    static void AddBalances(SceneObject row)
    {
        GameData.Inventory.itemsLimitCount = 40;
        row.AddStorage();
        var coins = row.AddBalance(CurrencyType.SC, "sc", 168);
        var burst = row.GetInParents<Canvas>()!.Object.AddIconBurst();
        // the action uses the position of the button, which exists only after AddButton has returned
        Button earnButton = null!;
        earnButton = row.AddButton(ButtonStyle.Primary, GetUiKitText("earn"), EarnCoins, width: 100, height: 48);

        void EarnCoins()
        {
            var reward = CreateReward(CurrencyType.SC, 250);
            GameData.Wallet.Coins += reward.value;
            burst.Object.Position = earnButton.Object.Position;
            burst.Initialize(Icons.Get("sc"), coins.GetIconPosition(), 0, 12, () => coins.OnParticleMovedToTarget(reward));
        }
    }

    /// <summary>Adds a number with its maximum, and two buttons that change it.</summary>
    static void AddCounter(SceneObject row)
    {
        var amount = 1200;
        var number = row.AddNumber("");
        number.Object.SetSize(196);
        var counter = number.Object.Add<UpdatableValue>(created =>
        {
            created.valueText = number;
            created.FeedbackValueColor = FeedbackColor.Color(Theme.DarkBrown);
            created.FeedbackMaxValueColor = FeedbackColor.Color(Theme.MutedBrown);
        });
        counter.SetValue(amount, MaxCounterValue);
        row.AddButton(ButtonStyle.Primary, "+ 800", () => Change(800), width: 100, height: 48);
        row.AddButton(ButtonStyle.Secondary, "− 500", () => Change(-500), width: 100, height: 48);

        void Change(int change)
        {
            amount = Math.Clamp(amount + change, 0, MaxCounterValue);
            counter.SetValue(amount, MaxCounterValue, doFeedback: true);
        }
    }

    static RewardValueData CreateReward(CurrencyType type, int value) => new() { rewardType = EnumType.CURRENCY, rewardSubType = type, value = value };
}
