namespace Vantor.UI;

/// <summary>The animation of coins that jump out of a rival's pocket, turn in the air and fall.</summary>
static class PocketCoinsAnimation
{
    const int Count = 7;
    const float Seconds = 0.95f, Size = 42, Spread = 25, Rise = 560, Fall = 620, Later = 0.05f;

    public static void Play(SceneObject screen, Vector3 pocket)
    {
        var home = screen.Child("pocket").PinAt(new(0.5f), new(10));
        home.Position = pocket;
        SceneObject[] coins = [.. Enumerable.Range(0, Count).Select(_ =>
        {
            var coin = home.Icon("sc", Size).Object.PinAt(new(0.5f), new(Size));
            coin.Add<TextureLayer>();
            return coin;
        })];
        var group = home.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        var animator = home.Add<Animator>().AddState(new("hop", Seconds)
        {
            ShowAt = share =>
            {
                for (var index = 0; index < Count; index++)
                {
                    // the coins start one after the other, and the outer ones fly lower
                    var time = MathF.Max(0, share - index * 3 % Count * Later);
                    var side = index - (Count - 1) / 2f;
                    coins[index].LocalPosition = new(side * Spread * time * 2, time * (Rise - 24 * side * side - Fall * time), 0);
                    coins[index].LocalAngles = new(0, 0, side * 260 * time);
                    coins[index].LocalScale = new(MathF.Min(1, time * 9));
                }
                group.Alpha = MathF.Min(1, (1 - share) * 5);
            },
        });
        home.Add<EndAnimationDestroy>(end => end.animation = animator);
    }
}
