namespace Vantor;

/// <summary>One item, trash object or box that stands in a scene.</summary>
public class ItemView : Component
{
    public RuntimeItemData? itemData;

    /// <summary>Shows an item in its condition, or only its outline.</summary>
    public void SetItemData(RuntimeItemData runtimeItemData, bool hidden)
    {
        itemData = runtimeItemData;
        if (Object.GetInBranch<ModelView>(withInactive: true) is { } model)
            model.Look = hidden ? Look.Hidden : runtimeItemData.state switch
            {
                ItemState.BROKEN => Look.Broken,
                ItemState.DIRTY => Look.Dirty,
                _ => Look.Normal,
            };
    }
}
