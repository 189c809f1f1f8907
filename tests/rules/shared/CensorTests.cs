namespace Tests.Rules.Shared;

public sealed class CensorTests
{
    [Theory]
    [InlineData("junk", "What JUNK, really!", "What ****, really!")]
    [InlineData("junk", "a junkyard", "a junkyard")]
    [InlineData("rot*", "rotten apples", "****** apples")]
    [InlineData("b?t", "bat but bt boat", "*** *** bt boat")]
    [InlineData("*ten", "ten often", "*** often")]
    [InlineData("a+b (c)", "no pattern", "no pattern")]
    [InlineData("", "nothing at all", "nothing at all")]
    public void Only_whole_words_are_masked(string word, string text, string masked)
    {
        var censor = new Censor(word.Length == 0 ? [] : [word]);
        Assert.Equal((masked, masked != text), (censor.CensorText(text), censor.IsMatch(text)));
    }
}
