namespace Vantor;

/// <summary>Adds sample pages with rewards. For example, ./play --page gold_box opens a mystery box, and gold_box_open shows its content directly.</summary>
sealed class MysteryBoxTestScenesFeature : IFeature
{
    public void AddTo(World world)
    {
        foreach (var box in (string[])["bronze_box", "silver_box", "gold_box"])
        {
            world.Scenes.Register(box, _ => OpenBox(box, skipsAnimation: false));
            world.Scenes.Register($"{box}_open", _ => OpenBox(box, skipsAnimation: true));
        }
    }

    static void OpenBox(string box, bool skipsAnimation)
    {
        CityModelBuilder.BuildExampleCityWithCamera();
        var view = RewardsView.Create(Canvas.Create("boxes").Object);
        view.skipBoxAnimation = skipsAnimation;
        NewItemCollected.BuildForMysteryBoxes(new SceneObject("finds"));
        SendReward(box).Forget();
    }

    /// <summary>Opens a mystery box with sample rewards.</summary>
    static async Task SendReward(string box)
    {
        // waits until the view has started
        await Wait.Seconds(0.2f);
        RewardValueDataWithString[] rewards =
        [
            CreateReward(EnumType.CURRENCY, "SC", 4200),
            CreateReward(EnumType.CURRENCY, "HC", 18),
            CreateReward(EnumType.MATERIAL, "GEAR", 9),
            CreateReward(EnumType.ITEM, "royal_crown", 1),
            CreateReward(EnumType.ITEM, "jade_frog", 1),
        ];
        Send(new TriggerRewardBox(rewards, mysteryBoxId: box));
    }

    static RewardValueDataWithString CreateReward(EnumType type, string subType, int value) =>
        new() { rewardType = type, rewardSubType = subType, value = value };
}
