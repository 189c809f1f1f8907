namespace UI.Components;

/// <summary>Colours a button by whether it is selected. The first colour is for unselected.</summary>
public class ButtonSelect : Component
{
    public Graphic buttonImage = null!;
    public Colour[] colors = [Colour.White, Colour.White];

    public void SelectButton(bool selected) => buttonImage.Tint = colors[selected ? 1 : 0];
}
