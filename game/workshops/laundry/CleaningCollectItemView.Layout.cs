namespace Vantor.Cleanning;

partial class CleaningCollectItemView
{
    public static CleaningCollectItemView Build(SceneObject parent)
    {
        var root = parent.Child("clean item").FillParent();
        return root.Add<CleaningCollectItemView>(view =>
        {
            GroupTransition shown;
            (shown, view.itemCard) = root.ResultWindow(view.Leave, view.BuildChanges);
            view.page = root.Add<UIPage>(page => page.transitions = [shown.AddSounds()]);
            view.page.onEnterPage.Add(view.CountPrice);
            view.itemRevealView = ItemRevealView.Build(parent);
            view.itemRevealView.delayAnimation = 1.2f;
            view.itemRevealView.revealItemSound = new() { audioClip = AudioList.CLEANING_REVEAL, audioType = AudioType.SFX };
        });
    }

    void BuildChanges(SceneObject column)
    {
        column.ResultTitle(new(Texts.Workshops, "cleaning_done"));
        (dirtyPriceTextItem, cleanItemPriceTextItem) = column.WorthChange("sc");
        collectItemButton = column.CollectButton(new(Texts.Base, "collect"), () => CollectItem().Forget());
    }
}
