namespace Vantor;

/// <summary>Base class of small components that extend a page.</summary>
public class PageBaseController : Component
{
    public UIBasePage uiPageBase = null!;

    protected override void OnCreated() => uiPageBase = Get<UIBasePage>()!;

    public virtual void OnEnterPage() { }
    public virtual void OnExitPage() { }

    public void GoToPreviousPage() => uiPageBase.GoToPreviousPage();
}
