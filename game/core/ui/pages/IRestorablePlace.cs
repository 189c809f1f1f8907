namespace Vantor.UI;

/// <summary>A part of a page that shows one of several things, such as one of several rooms. When the language changes, all pages are created anew, and this
/// part shows the same thing again.</summary>
public interface IRestorablePlace
{
    /// <summary>Number of the thing that is shown, such as a room's index. Null while the page loads, or if it shows all of them.</summary>
    int? PlaceIndex { get; }

    /// <summary>Shows the thing with this number again, after the page was created anew in another language.</summary>
    void RestorePlace(int place);
}
