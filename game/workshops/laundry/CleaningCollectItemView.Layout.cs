namespace Vantor.Cleanning;

partial class CleaningCollectItemView
{
    public static CleaningCollectItemView Build(SceneObject parent)
    {
        var root = parent.AddChild("clean item").FillParent();
        return root.Add<CleaningCollectItemView>(view =>
        {
            (view.windowTransition, view.itemCard) = root.AddResultWindow(onLeave: view.Leave, buildColumn: view.BuildNewValues);
            view.page = root.Add<UIPage>(page => page.transitions = [view.windowTransition.AddWindowSounds()]);
            view.page.onEnterPage.Add(view.AnimatePrice);

            // presents the item before the page opens
            const float presentationSeconds = 1.2f;
            view.itemRevealView = ItemRevealView.Build(parent);
            view.itemRevealView.delayAnimation = presentationSeconds;
            view.itemRevealView.revealItemSound = new() { audioClip = AudioList.CLEANING_REVEAL, audioType = AudioType.SFX };
        });
    }

    void BuildNewValues(SceneObject column)
    {
        resultColumn = ResultColumn.Build(column);
        column.AddResultTitle(new(TextTables.WorkshopsTableName, "cleaning_done"));
        (dirtyPriceTextItem, cleanItemPriceTextItem) = column.AddOldAndNewValue("sc");
        collectItemButton = column.AddCollectButton(new(TextTables.Common, "collect"), () => CollectItem().Forget());
    }
}
