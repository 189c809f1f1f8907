namespace Vantor.UI;

/// <summary>The animation of coins that jump out of a rival's pocket, turn in the air and fall.</summary>
static class CoinsFromPocketAnimation
{
    const int CoinCount = 7;

    const float Seconds = 0.95f, Size = 42;

    /// <summary>How fast the coins fly to the side, and how fast the middle one rises at the start. Then gravity pulls them down.</summary>
    const float SideSpeed = 50, MiddleCoinSpeed = 560, Gravity = 620;

    /// <summary>How much later each coin starts than the one before it, as a fraction of the animation.</summary>
    const float DelayPerCoin = 0.05f;

    public static void Play(SceneObject screen, Vector3 pocketPosition)
    {
        var parent = screen.AddChild("pocket").PinAt(Anchor.Centre, size: new(10));
        parent.Position = pocketPosition;

        var coins = new SceneObject[CoinCount];
        for (var index = 0; index < CoinCount; index++)
        {
            coins[index] = parent.AddIcon("sc", Size).Object.PinAt(Anchor.Centre, size: new(Size));
            coins[index].Add<CachedUiLayer>();
        }

        var group = parent.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        var animator = parent.Add<Animator>().AddState(new("hop", Seconds)
        {
            ShowAtProgress = progress =>
            {
                MoveCoins(coins, progress);

                // fades out in the last fifth of the animation
                group.Alpha = MathF.Min(1, (1 - progress) * 5);
            },
        });
        parent.Add<EndAnimationDestroy>(end => end.animation = animator);
    }

    /// <summary>Places all coins on their way through the air.</summary>
    /// <param name="progress">The progress of the whole animation, from 0 to 1.</param>
    static void MoveCoins(SceneObject[] coins, float progress)
    {
        for (var index = 0; index < CoinCount; index++)
        {
            // the coins start one after the other, but not from left to right
            var startOrder = index * 3 % CoinCount;
            var timeSinceStart = MathF.Max(0, progress - startOrder * DelayPerCoin);
            var placesFromMiddle = index - (CoinCount - 1) / 2f;
            MoveCoin(coins[index], placesFromMiddle, timeSinceStart);
        }
    }

    /// <summary>Places a coin on its way. The middle coin flies straight up. The outer ones fly to the side, less high, and turn.</summary>
    static void MoveCoin(SceneObject coin, float placesFromMiddle, float timeSinceStart)
    {
        const float speedLossToTheSides = 24, turnDegreesToTheSides = 260, growthSpeed = 9;

        var speedAtStart = MiddleCoinSpeed - speedLossToTheSides * placesFromMiddle * placesFromMiddle;
        var averageRiseSpeed = speedAtStart - Gravity * timeSinceStart;
        var sideways = placesFromMiddle * SideSpeed * timeSinceStart;
        var height = averageRiseSpeed * timeSinceStart;
        coin.LocalPosition = new(sideways, height, 0);
        coin.LocalEulerAngles = new(0, 0, placesFromMiddle * turnDegreesToTheSides * timeSinceStart);
        coin.LocalScale = new(MathF.Min(1, timeSinceStart * growthSpeed));
    }
}
