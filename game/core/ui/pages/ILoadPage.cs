namespace Oskel.UI;

/// <summary>Fetches what its owner needs.</summary>
public interface ILoad
{
    Task Load();
}

/// <summary>Fetches what a page needs before it is shown: a component on the page's object.</summary>
public interface ILoadPage : ILoad;
