namespace Tests.Rules.Shared;

public sealed class CensorTests
{
    /// <summary>In a banned word, "*" stands for any number of characters, and "?" for a single one.</summary>
    [Theory]
    [InlineData("junk", "What JUNK, really!", "What ****, really!")]
    [InlineData("junk", "a junkyard", "a junkyard")]
    [InlineData("rot*", "rotten apples", "****** apples")]
    [InlineData("b?t", "bat but bt boat", "*** *** bt boat")]
    [InlineData("*ten", "ten often", "*** often")] // a star at the beginning is ignored
    [InlineData("a+b (c)", "no pattern", "no pattern")]
    [InlineData("", "nothing at all", "nothing at all")]
    public void Only_whole_words_are_masked(string bannedWord, string text, string expectedText)
    {
        var censor = new Censor(bannedWord.Length == 0 ? [] : [bannedWord]);
        Assert.Equal(expectedText, censor.CensorText(text));
        Assert.Equal(expectedText != text, censor.IsMatch(text));
    }
}
