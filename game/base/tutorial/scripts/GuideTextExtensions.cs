namespace Vantor.Tutorial;

public static class GuideTextExtensions
{
    extension(TextTables)
    {
        public static string Guide => "GuideLocalization";
    }
}
