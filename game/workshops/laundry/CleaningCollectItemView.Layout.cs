namespace Vantor.Cleanning;

partial class CleaningCollectItemView
{
    public static CleaningCollectItemView Build(SceneObject parent)
    {
        // presents the item before the page opens. It is built first, and thus lies behind the page, whose card its fading light must not cover
        const float presentationSeconds = 0.8f;
        var itemRevealView = ItemRevealView.Build(parent);
        itemRevealView.delayAnimation = presentationSeconds;
        itemRevealView.itemCard.HidePrice();
        itemRevealView.revealItemSound = new() { audioClip = AudioList.CLEANING_REVEAL, audioType = AudioType.SFX };

        var root = parent.AddChild("clean item").FillParent();
        return root.Add<CleaningCollectItemView>(view =>
        {
            view.itemRevealView = itemRevealView;
            (view.windowTransition, view.itemCard) = root.AddResultWindow(onLeave: view.Leave, buildColumn: view.BuildNewValues);
            view.page = root.Add<UIPage>(page => page.transitions = [view.windowTransition.AddWindowSounds()]);
            view.page.onEnterPage.Add(view.AnimatePrice);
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
