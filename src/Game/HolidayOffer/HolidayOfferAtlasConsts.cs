namespace Lexora.HolidayOffer;

/// <summary>Names of the sprites that every holiday offer's art contains.</summary>
public static class HolidayOfferAtlasConsts
{
    /// <summary>Layers of the lobby button's picture, from back to front.</summary>
    public static readonly IReadOnlyList<string> Button =
    [
        "HO_Button_Shadow",
        "HO_Button_BG",
        "HO_Button_BG_Elem",
        "HO_Button_Bottom",
        "HO_Button_Key_Elem",
        "HO_Button_GoldFrame",
        "HO_Button_OutFrame_Elm_01",
        "HO_Button_OutFrame_Elm_02",
    ];

    public const string POPUP_IMAGE = "HO_Popup_Image",
        POPUP_IMAGE_ELM_01 = "HO_Popup_Image_Elm_01",
        POPUP_IMAGE_ELM_02 = "HO_Popup_Image_Elm_02",
        POPUP_DISCOUNT_BADGE = "HO_Popup_Discount_Badge",
        POPUP_OUT_FRAME_ELM_01 = "HO_Popup_OutFrame_Elm_01",
        POPUP_OUT_FRAME_ELM_02 = "HO_Popup_OutFrame_Elm_02",
        POPUP_OUT_FRAME_ELM_03 = "HO_Popup_OutFrame_Elm_03",
        POPUP_GOLD_IMAGE = "HO_Popup_Gold_Image";
}
