namespace Tests.Rules;

/// <summary>Tests the order in which classes of one kind are found.</summary>
public sealed class ImplementationFinderTests
{
    sealed class First;

    [RunsAfter(typeof(First), typeof(string))]
    sealed class Second;

    [RunsAfter(typeof(Second))]
    sealed class Third;

    [RunsAfter(typeof(Hen))]
    sealed class Egg;

    [RunsAfter(typeof(Egg))]
    sealed class Hen;

    [Fact]
    public void Classes_are_sorted_after_those_in_their_RunsAfter_attribute()
    {
        Type[] expectedOrder = [typeof(First), typeof(Second), typeof(Third)];
        Assert.Equal(expectedOrder, ImplementationFinder.SortByRunsAfterAttribute([typeof(Third), typeof(Second), typeof(First)]));
        Assert.Equal(expectedOrder, ImplementationFinder.SortByRunsAfterAttribute([typeof(First), typeof(Third), typeof(Second)]));

        // without the second class, nothing says that the third one must come after the first, so their order must stay
        Type[] unrelatedTypes = [typeof(Third), typeof(First)];
        Assert.Equal(unrelatedTypes, ImplementationFinder.SortByRunsAfterAttribute(unrelatedTypes));
    }

    [Fact]
    public void Classes_that_must_run_after_each_other_are_reported()
    {
        var failure = Assert.Throws<InvalidOperationException>(() => ImplementationFinder.SortByRunsAfterAttribute([typeof(Egg), typeof(Hen)]));
        Assert.Contains(nameof(Egg), failure.Message);
    }
}
