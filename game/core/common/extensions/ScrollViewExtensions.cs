namespace Vantor.Extensions;

public static class ScrollViewExtensions
{
    /// <summary>Scrolls just far enough to make a child visible.</summary>
    public static void BringChildIntoView(this ScrollView instance, AnchoredRect child) => instance.ScrollTo(child);
}
