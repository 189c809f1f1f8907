namespace Vantor.UI;

/// <summary>A part of a page that shows one thing of several. When the page is built anew in another language, the player still stands before the same one.</summary>
public interface IKeepsPlace
{
    /// <summary>The number of what is shown; none while the page loads, and where it shows all of them.</summary>
    int? Place { get; }

    /// <summary>Called once the page is loaded and shown.</summary>
    void ReturnTo(int place);
}
