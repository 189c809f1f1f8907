namespace Vantor.Extensions;

public static class ScrollViewExtensions
{
    /// <summary>Scrolls just as far as a child needs to be seen.</summary>
    public static void BringChildIntoView(this ScrollView instance, Rect child) => instance.Show(child);
}
