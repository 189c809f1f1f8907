using Engine;
using Engine.Platform;
using Tests.Engine;
using Vantor;

namespace Tests.Content;

public class PortraitsTests : WorldTest
{
    [Theory]
    [InlineData("teddy_bear_icon")]
    [InlineData("home_and_furniture_icon")]
    [InlineData("player_character0")]
    [InlineData("character-cindy-neutral[half]")]
    [InlineData("character-jarrod-king_of_the_auction[icon]")]
    public void Cards_profiles_and_bidders_find_their_pictures(string address)
    {
        new PortraitsFeature().AddTo(World);
        var handle = World.Assets.Load<Picture>(address);
        Assert.True(SpinWait.SpinUntil(() => Step(() => handle.IsDone), TimeSpan.FromSeconds(10)));
        Assert.NotNull(handle.Asset);
        handle.Release();
    }

    bool Step(Func<bool> isDone)
    {
        Step();
        return isDone();
    }
}
