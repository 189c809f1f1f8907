namespace Vantor;

public static class KioskTexts
{
    extension(Texts)
    {
        public static string Kiosk => "KioskLocalization";
    }
}
