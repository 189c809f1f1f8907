namespace Vantor.UI;

/// <summary>A button that shows how a list is sorted. Each tap selects the next way to sort it.</summary>
public sealed class SorterButton : Component
{
    const string KEY_LOCALIZATION_SORTER_BY = "sort_by", KEY_LOCALIZATION_SORTER = "sorter_";

    public ItemSorter[] possibleSorter = [];
    public ButtonUI button = null!;

    Action? callbackOnEditSorter;

    public ItemSorter sorter { get; private set; }

    public static SorterButton Build(SceneObject parent, ItemSorter[] sorters)
    {
        var button = parent.AddActionButton(ButtonStyle.Secondary, "", height: Theme.MinTouchSize, name: "order");
        return button.Object.Add<SorterButton>(sorterButton =>
        {
            sorterButton.button = button;
            sorterButton.possibleSorter = sorters;
            sorterButton.ResetSorter();

            // each tap selects the next way to sort the list
            button.SetAction(sorterButton.EditSorter);
        });
    }

    public void SetCallbackOnEditSorter(Action callback) => callbackOnEditSorter = callback;

    public void ResetSorter()
    {
        sorter = possibleSorter[0];
        UpdateText();
    }

    /// <summary>Selects the next way to sort the list. After the last one comes the first one.</summary>
    public void EditSorter()
    {
        var nextIndex = Array.IndexOf(possibleSorter, sorter) + 1;
        sorter = possibleSorter[nextIndex % possibleSorter.Length];
        callbackOnEditSorter?.Invoke();
        UpdateText();
    }

    void UpdateText()
    {
        var sorterName = StringTables.Get(TextTables.Common, KEY_LOCALIZATION_SORTER + $"{sorter}".ToLowerInvariant());
        button.SetText(TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, KEY_LOCALIZATION_SORTER_BY), sorterName));
    }
}
