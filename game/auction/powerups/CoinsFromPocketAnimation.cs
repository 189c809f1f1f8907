namespace Vantor.UI;

/// <summary>The animation of coins that jump out of a rival's pocket, turn in the air and fall.</summary>
static class CoinsFromPocketAnimation
{
    const int CoinCount = 7;
    const float Seconds = 0.95f, Size = 42, Spread = 25, Rise = 560, Fall = 620, DelayPerCoin = 0.05f;

    public static void Play(SceneObject screen, Vector3 pocketPosition)
    {
        var parent = screen.AddChild("pocket").PinAt(Anchor.Centre, size: new(10));
        parent.Position = pocketPosition;
        SceneObject[] coins = [.. Enumerable.Range(0, CoinCount).Select(_ =>
        {
            var coin = parent.AddIcon("sc", Size).Object.PinAt(Anchor.Centre, size: new(Size));
            coin.Add<CachedUiLayer>();
            return coin;
        })];
        var group = parent.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        var animator = parent.Add<Animator>().AddState(new("hop", Seconds)
        {
            ShowAtProgress = progress =>
            {
                for (var index = 0; index < CoinCount; index++)
                {
                    // the coins start one after the other, and the outer ones fly lower
                    var time = MathF.Max(0, progress - index * 3 % CoinCount * DelayPerCoin);
                    var position = index - (CoinCount - 1) / 2f;
                    coins[index].LocalPosition = new(position * Spread * time * 2, time * (Rise - 24 * position * position - Fall * time), 0);
                    coins[index].LocalEulerAngles = new(0, 0, position * 260 * time);
                    coins[index].LocalScale = new(MathF.Min(1, time * 9));
                }

                group.Alpha = MathF.Min(1, (1 - progress) * 5);
            },
        });
        parent.Add<EndAnimationDestroy>(end => end.animation = animator);
    }
}
