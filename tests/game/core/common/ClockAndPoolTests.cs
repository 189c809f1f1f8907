namespace Tests.Game.Core.Common;

public sealed class ClockAndPoolTests : WorldTest
{
    static readonly PooledTemplate<Card> cardTemplate = new("card", static parent => new SceneObject("card", parent).Add<Card>());

    [Fact]
    public void Server_time_keeps_running_while_the_game_is_paused()
    {
        // the game receives the server's time, and is then paused for about a minute
        var serverTime = new DateTime(2026, 5, 1, 12, 0, 0, DateTimeKind.Utc);
        GameTimeController.SetServerCurrentTime(serverTime);
        var pause = TimeSpan.FromSeconds(60.5);
        World.Time.TimeScale = 0;
        Clock.Advance(pause);

        // a response that contains no time must not reset the calculated time
        GameTimeController.SetServerCurrentTime(null);
        Assert.Equal(serverTime + pause, GameTimeController.GetServerCurrentTime());
        Assert.Equal(DateTimeKind.Utc, GameTimeController.GetServerCurrentTime().Kind);

        // a new time from the server must replace the calculated one, even if it is earlier
        GameTimeController.SetServerCurrentTime(serverTime);
        Assert.Equal(serverTime, GameTimeController.GetServerCurrentTime());
    }

    [Fact]
    public void Waiting_for_a_date_ends_when_the_server_time_reaches_it()
    {
        var serverTime = new DateTime(2026, 5, 1, 12, 0, 0, DateTimeKind.Utc);
        GameTimeController.SetServerCurrentTime(serverTime);

        var hasEnded = false;
        var awaitedDate = serverTime.AddMinutes(10);
        var waitingObject = new SceneObject("waiting").Add<Card>();
        waitingObject.StartRoutine(HelperCore.DateTimeEvent(awaitedDate, () => hasEnded = true));
        StepWorld(5);
        Assert.False(hasEnded);

        GameTimeController.SetServerCurrentTime(awaitedDate);
        StepWorld(2);
        Assert.True(hasEnded);
    }

    [Fact]
    public void Object_pool_keeps_its_first_objects_and_returns_each_object_only_once()
    {
        var parent = new SceneObject("home");
        var pool = new ObjectPool<Card>();
        SetCardCount(5);
        var cards = pool.poolList.ToList();

        // with a smaller number, the first cards must stay, and the others disappear
        SetCardCount(2);
        Assert.Equal(cards.Take(2), pool.poolList);
        Assert.All(cards.Skip(2), static card => Assert.False(card.Object.IsActiveSelf));

        // another pool must not remove a card of this one
        var otherPool = new ObjectPool<Card>();
        otherPool.Despawn(cards[0]);
        Assert.True(cards[0].Object.IsActiveSelf);

        // removes all cards, and the first one a second time
        pool.DespawnAll();
        pool.Despawn(cards[0]);

        // the next five cards must be the same ones, each of them once
        SetCardCount(5);
        Assert.Equal(cards.ToHashSet(), pool.poolList.ToHashSet());
        Assert.Equal(5, parent.Children.Count);

        void SetCardCount(int count) => pool.AjustTheNumberOfCells(cardTemplate, parent, numberCells: count);
    }

    [Fact]
    public void Dictionary_with_two_keys_finds_values_by_both_keys_together()
    {
        // both entries have the same first key; only the second one changes
        var map = new Dictionary<string, int, string> { { "a", 1, "x" }, { "a", 2, "y" } };
        map["a", 2] = "z";
        Assert.Equal("x", map["a", 1]);
        Assert.Equal("z", map["a", 2]);
        Assert.Equal(2, map.Count);
        Assert.False(map.TryGetValue("b", 1, out _));
        Assert.Throws<ArgumentException>(() => map.Add("a", 1, "again"));
    }

    sealed class Card : Component;
}
