namespace Tests.Rules;

/// <summary>Tests the order in which classes of one kind are found.</summary>
public sealed class ImplementationFinderTests
{
    [RunsAfter(typeof(Second))]
    sealed class First;

    [RunsAfter(typeof(Third), typeof(string))]
    sealed class Second;

    sealed class Third;

    [RunsAfter(typeof(Hen))]
    sealed class Egg;

    [RunsAfter(typeof(Egg))]
    sealed class Hen;

    [Fact]
    public void Classes_are_sorted_after_those_in_their_RunsAfter_attribute()
    {
        Assert.Equal([typeof(Third), typeof(Second), typeof(First)],
            ImplementationFinder.SortByRunsAfterAttribute([typeof(First), typeof(Second), typeof(Third)]));
        Assert.Equal([typeof(Third), typeof(Second), typeof(First)],
            ImplementationFinder.SortByRunsAfterAttribute([typeof(Third), typeof(First), typeof(Second)]));
        Assert.Equal([typeof(First), typeof(Third)], ImplementationFinder.SortByRunsAfterAttribute([typeof(First), typeof(Third)]));
    }

    [Fact]
    public void Classes_that_must_run_after_each_other_are_reported() =>
        Assert.Contains(nameof(Egg),
            Assert.Throws<InvalidOperationException>(() => ImplementationFinder.SortByRunsAfterAttribute([typeof(Egg), typeof(Hen)])).Message);
}
