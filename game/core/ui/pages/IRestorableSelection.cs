namespace Vantor.UI;

/// <summary>A part of a page that shows one of several things, such as one of several rooms.
/// When the language changes, all pages are created anew. This part can then show the same thing again.</summary>
public interface IRestorableSelection
{
    /// <summary>Index of the thing that is shown, such as one of several rooms. Null while the page loads, or if all things are shown at once.</summary>
    int? SelectionIndex { get; }

    /// <summary>Shows the thing with this SelectionIndex again, after the page was created anew in another language.</summary>
    void RestoreSelection(int index);
}
