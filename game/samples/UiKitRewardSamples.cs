using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The section with rewards and counters on the sample page of the interface kit.</summary>
static class UiKitRewardSamples
{
    const int MaxCounterValue = 5000;

    /// <summary>Adds a row of rewards, the player's balances, a number that can be changed, and a button that reveals the rewards again.</summary>
    public static void Build(SceneObject panel)
    {
        var rewards = panel.AddRewardsGrid(hasPlusSigns: true);
        rewards.FillRewards([CreateReward(CurrencyType.SC, 2500), CreateReward(CurrencyType.HC, 15),
            CreateReward(CurrencyType.BRICK, 4), CreateReward(CurrencyType.POWER_UP_KICK, 1)]);
        panel.AddRow(AddBalances, spacing: Theme.SpacingL, padding: new Insets(horizontal: Theme.SpacingXS, vertical: 0));
        panel.AddRow(row =>
        {
            AddCounter(row);
            row.AddButton(ButtonStyle.Accent, GetUiKitText("reveal"), HideAndRevealRewards, width: 100, height: 48);
        });

        void HideAndRevealRewards()
        {
            rewards.DisableRewards(); // hides them
            rewards.AnimateRewards();
        }
    }

    /// <summary>Adds the player's storage and coins, and a button from which new coins fly to the balance.</summary>
    static void AddBalances(SceneObject row)
    {
        GameData.Inventory.itemsLimitCount = 40;
        row.AddStorage();
        var coinBalance = row.AddBalance(CurrencyType.SC, icon: "sc", width: 168);
        var flyingCoins = row.GetInParents<Canvas>()!.Object.AddIconBurst();

        // the action uses the position of the button, which exists only after AddButton has returned
        Button earnButton = null!;
        earnButton = row.AddButton(ButtonStyle.Primary, GetUiKitText("earn"), EarnCoins, width: 100, height: 48);

        void EarnCoins()
        {
            var reward = CreateReward(CurrencyType.SC, 250);
            GameData.Wallet.Coins += reward.value;

            // the balance counts up when the first coin arrives
            flyingCoins.Object.Position = earnButton.Object.Position;
            flyingCoins.Initialize(Icons.Get("sc"), target: coinBalance.GetIconPosition(), initialDelay: 0, amount: 12,
                callback: () => coinBalance.OnParticleMovedToTarget(reward));
        }
    }

    /// <summary>Adds a number with its maximum, and two buttons that change it. The number counts up or down to its new value.</summary>
    static void AddCounter(SceneObject row)
    {
        var amount = 1200;
        var numberText = row.AddNumber("");
        numberText.Object.SetSize(width: 196);
        var counter = numberText.Object.Add<UpdatableValue>(created =>
        {
            created.valueText = numberText;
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
