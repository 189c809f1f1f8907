namespace Tests.Game.Core.Common;

public sealed class ClockAndPoolTests : WorldTest
{
    static readonly PooledTemplate<Card> cardTemplate = new("card", static parent => new SceneObject("card", parent).Add<Card>());

    [Fact]
    public void Server_time_keeps_running_while_the_game_is_paused()
    {
        var sent = new DateTime(2026, 5, 1, 12, 0, 0, DateTimeKind.Utc);
        GameTimeController.SetServerCurrentTime(sent);
        World.Time.TimeScale = 0;
        Clock.Advance(TimeSpan.FromSeconds(60.5));
        GameTimeController.SetServerCurrentTime(null);
        Assert.Equal(sent.AddSeconds(60.5), GameTimeController.GetServerCurrentTime());
        Assert.Equal(DateTimeKind.Utc, GameTimeController.GetServerCurrentTime().Kind);
        GameTimeController.SetServerCurrentTime(sent);
        Assert.Equal(sent, GameTimeController.GetServerCurrentTime());
    }

    [Fact]
    public void Waiting_for_a_date_ends_when_the_server_time_reaches_it()
    {
        var sent = new DateTime(2026, 5, 1, 12, 0, 0, DateTimeKind.Utc);
        GameTimeController.SetServerCurrentTime(sent);
        var hasEnded = false;
        new SceneObject("waiting").Add<Card>().StartRoutine(HelperCore.DateTimeEvent(sent.AddMinutes(10), () => hasEnded = true));
        StepWorld(5);
        Assert.False(hasEnded);
        GameTimeController.SetServerCurrentTime(sent.AddMinutes(10));
        StepWorld(2);
        Assert.True(hasEnded);
    }

    [Fact]
    public void Object_pool_keeps_its_first_objects_and_returns_each_object_only_once()
    {
        var parent = new SceneObject("home");
        var pool = new ObjectPool<Card>();
        var other = new ObjectPool<Card>();
        pool.AjustTheNumberOfCells(cardTemplate, parent, 5);
        var first = pool.poolList.ToList();
        pool.AjustTheNumberOfCells(cardTemplate, parent, 2);
        Assert.Equal(first.Take(2), pool.poolList);
        Assert.All(first.Skip(2), static card => Assert.False(card.Object.IsActiveSelf));
        other.Despawn(first[0]);
        Assert.True(first[0].Object.IsActiveSelf);
        pool.DespawnAll();
        pool.Despawn(first[0]);
        pool.AjustTheNumberOfCells(cardTemplate, parent, 5);
        Assert.Equal(first.ToHashSet(), pool.poolList.ToHashSet());
        Assert.Equal(5, parent.Children.Count);
    }

    [Fact]
    public void Dictionary_with_two_keys_finds_values_by_both_keys_together()
    {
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
