namespace Vantor;

/// <summary>Adds sample pages with rewards. For example, ./play --page gold_box opens a mystery box, and gold_box_open shows its content directly.</summary>
sealed class RewardSamplesFeature : IFeature
{
    public void AddTo(World world)
    {
        foreach (var box in (string[])["bronze_box", "silver_box", "gold_box"])
        {
            world.Scenes.Register(box, _ => Open(box, skipsAnimation: false));
            world.Scenes.Register($"{box}_open", _ => Open(box, skipsAnimation: true));
        }
    }

    static void Open(string box, bool skipsAnimation)
    {
        TownBuilder.Build();
        var view = RewardsView.Create(Canvas.Create("boxes").Object);
        view.skipBoxAnimation = skipsAnimation;
        NewItemCollected.BuildForMysteryBoxes(new SceneObject("finds"));
        SendReward().Forget();

        async Task SendReward()
        {
            await Wait.Seconds(0.2f);
            Send(new TriggerRewardBox([Of(EnumType.CURRENCY, "SC", 4200), Of(EnumType.CURRENCY, "HC", 18), Of(EnumType.MATERIAL, "GEAR", 9),
                Of(EnumType.ITEM, "royal_crown", 1), Of(EnumType.ITEM, "jade_frog", 1)], null, box));
        }
    }

    static RewardValueDataWithString Of(EnumType type, string subType, int value) => new() { rewardType = type, rewardSubType = subType, value = value };
}
