namespace Vantor.Tutorial;

public static class GuideTextExtensions
{
    extension(Texts)
    {
        public static string Guide => "GuideLocalization";
    }
}
